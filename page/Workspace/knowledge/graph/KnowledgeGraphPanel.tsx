import { failureText } from '#page/service/errors.ts';
import { useQuery } from '#page/service/queries/query.ts';
import { ErrorState } from '#page/ui/states/ErrorState.tsx';
import { Spinner } from '#page/ui/states/Spinner.tsx';
import { overviewQuery } from './api.ts';
import { GraphExplorer } from './GraphExplorer.tsx';

/** The service's graph of companies, industries and themes, to search and to walk through. */
export function KnowledgeGraphPanel() {
  const { data, error, isPending, refetch } = useQuery(overviewQuery);
  const retry = () => void refetch();
  if (data) return <GraphExplorer {...data} />;
  return (
    <div className="grid h-full flex-1 place-items-center">
      {isPending ? (
        <p className="grid justify-items-center gap-3 text-muted">
          <Spinner />
          加载知识图谱…
        </p>
      ) : error ? (
        <ErrorState
          title="知识图谱加载失败"
          text={`Error: ${failureText(error)}`}
          onRetry={retry}
        />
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
