/*
 * Shows the sales board and keeps it up to date by polling. One query fetches the whole board; the
 * cards are drawn from whichever parts of it are there. A part that holds sample data is named in
 * the board's `demo` list, which decides where the demo mark appears. The quick actions at the
 * bottom leave the board for the chat.
 */
import { RefreshCw } from 'lucide-react';
import { useQuery } from '#page/service/queries/query.ts';
import { Button } from '#page/ui/actions/Button.tsx';
import { TileButton } from '#page/ui/actions/TileButton.tsx';
import { PageHeader } from '#page/ui/layout/PageHeader.tsx';
import { Panel } from '#page/ui/layout/Panel.tsx';
import { Section } from '#page/ui/layout/Section.tsx';
import { DemoMark } from '#page/ui/states/DemoMark.tsx';
import { RetryNotice } from '#page/ui/states/RetryNotice.tsx';
import { LoadingLine } from '#page/ui/states/Spinner.tsx';
import { WorkspaceNavStore } from '#page/Workspace/shared/navigation/nav-store.ts';
import { AutomationEventFeed, CallTrackingCard, NurtureCard } from './activity-cards.tsx';
import { refreshSalesBoard, type SalesBoard } from './refresh.ts';
import { ExecutionSplitCard, SalesFunnel, SalesKpiTiles } from './summary-cards.tsx';
import { SALES_QUICK_ACTIONS } from './tables.ts';

/**
 * The event goes out first, and `dispatchEvent` runs its listeners before it returns, so they have
 * seen the workflow type by the time the chat opens with the request.
 */
function start({ type, request }: (typeof SALES_QUICK_ACTIONS)[number]): void {
  dispatchEvent(new CustomEvent('kiv:start-workflow', { detail: { type } }));
  WorkspaceNavStore.getState().navigateToChat(request);
}

function Cards({ board, onRetry }: { board: SalesBoard; onRetry: () => void }) {
  // Each part can be missing by itself and its card is then left out. A `problem` doesn't replace
  // the board: the notice stands above the parts that did arrive. The quick actions need no data
  // and are shown in any case.
  const { summary, calls, nurture, events, demo, problem } = board;
  return (
    <>
      {problem && <RetryNotice onRetry={onRetry}>{problem}</RetryNotice>}
      {summary && (
        <>
          <SalesKpiTiles summary={summary} />
          <div className="grid grid-cols-[repeat(auto-fit,minmax(max(21rem,40%),1fr))] gap-x-4 gap-y-6">
            <ExecutionSplitCard
              ai={summary.ai_tasks_this_week}
              human={summary.human_interventions_this_week}
              demo={demo.includes('summary')}
            />
            <SalesFunnel stages={summary.stages} demo={demo.includes('summary')} />
          </div>
        </>
      )}
      <div className="grid grid-cols-[repeat(auto-fit,minmax(max(21rem,40%),1fr))] gap-x-4 gap-y-6 empty:hidden">
        {calls && <CallTrackingCard calls={calls} demo={demo.includes('calls')} />}
        {nurture && <NurtureCard nurture={nurture} />}
      </div>
      {events && <AutomationEventFeed events={events} demo={demo.includes('events')} />}
      <Section title="快捷操作">
        <div className="grid grid-cols-3 gap-2">
          {SALES_QUICK_ACTIONS.map((action) => (
            <TileButton
              key={action.type}
              sign={action.sign}
              label={action.label}
              note={action.description}
              onClick={() => start(action)}
            />
          ))}
        </div>
      </Section>
    </>
  );
}

/** The sales agent's pipeline: people plan and close, the AI does the eighty per cent between. */
export function SalesPipelineBoard() {
  // Polls every 30 seconds; the refresh button and the retry notice run the same query in between.
  const { data, refetch } = useQuery({
    queryKey: ['sales-board'],
    // Hands over the board from the last run, which is undefined on the first one, so that a
    // refresh can build on it. The signal lets a request be aborted when the query is cancelled.
    queryFn: ({ client, queryKey, signal }) =>
      refreshSalesBoard(client.getQueryData(queryKey), signal),
    refetchInterval: 30_000,
  });
  // The loading line shows only while there is no board yet; a later refresh leaves the cards in
  // place.
  return (
    <Panel>
      <PageHeader
        title="销售流程看板"
        mark={data?.demo.includes('summary') && <DemoMark />}
        note="10-80-10 法则 · AI 执行 80%，人工聚焦 20% 高价值节点"
      >
        <Button icon={RefreshCw} onClick={() => void refetch()}>
          刷新
        </Button>
      </PageHeader>
      {data ? (
        <Cards board={data} onRetry={() => void refetch()} />
      ) : (
        <LoadingLine>加载销售数据…</LoadingLine>
      )}
    </Panel>
  );
}
