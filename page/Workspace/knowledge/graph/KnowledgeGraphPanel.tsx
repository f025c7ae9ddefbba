/*
 * Loads the overview of the graph and decides what stands in the panel: the explorer, a spinner,
 * an error or the notice that there is no graph. Both error states offer the same retry, which
 * runs the whole query again, health check included.
 */
import { failureText } from '#page/service/errors.ts';
import { useQuery } from '#page/service/queries/query.ts';
import { ErrorState } from '#page/ui/states/ErrorState.tsx';
import { Spinner } from '#page/ui/states/Spinner.tsx';
import type { TabPanelProps } from '../../shared/panel-props.ts';
import { overviewQuery } from './api.ts';
import { GraphExplorer } from './GraphExplorer.tsx';

/** The service's graph of companies, industries and themes, to search and to walk through. */
export function KnowledgeGraphPanel({ solution }: TabPanelProps) {
  const { data, error, isPending, refetch } = useQuery(overviewQuery);
  const retry = () => void refetch();
  // Only who does research reads companies and themes as investments.
  const title = solution.homePage === 'invest' ? '投研知识图谱' : '行业知识图谱';
  // Data is looked at before the error, so a graph that is at hand is shown even if an error is
  // set too. A null answer falls through to the last branch below, since it is neither pending nor
  // an error.
  if (data) return <GraphExplorer title={title} {...data} />;
  return (
    <div className="grid h-full flex-1 place-items-center">
      {isPending ? (
        <p className="grid justify-items-center gap-3 text-muted">
          <Spinner />
          加载知识图谱…
        </p>
      ) : error ? (
        <ErrorState title="知识图谱加载失败" text={failureText(error)} onRetry={retry} />
      ) : (
        <ErrorState
          tone="warn"
          title="知识图谱服务不可用"
          text="知识图谱数据尚未加载，请联系管理员上传 graph.json 到服务器"
          onRetry={retry}
        />
      )}
    </div>
  );
}
