/*
 * Wraps a list that stays usable without the service: it starts the loading, repeats it while
 * entries are unsent, and puts notices above the rows. The rows come from the caller as
 * `children`, while `items` serves for counting and for choosing between loading, failure and
 * list.
 */
import type { ReactNode } from 'react';
import { failureText } from '#page/service/errors.ts';
import { useMutation, useQuery } from '#page/service/queries/query.ts';
import { Button } from '#page/ui/actions/Button.tsx';
import { ErrorState } from '#page/ui/states/ErrorState.tsx';
import { Notice } from '#page/ui/states/Notice.tsx';
import { RetryNotice } from '#page/ui/states/RetryNotice.tsx';
import type { ListItem } from './list-cache.ts';
import { isUnreachable, listKey } from './offline-list.ts';

const RETRY_MS = 30_000;

interface OfflineListViewProps {
  /** What the user calls an entry: 文档. */
  noun: string;
  solutionId: string;
  /**
   * Must reject when it fails, as the notices and the repeating depend on the error.
   */
  load: (solutionId: string, signal: AbortSignal) => Promise<void>;
  release: (solutionId: string) => Promise<void>;
  items: ListItem[];
  children: ReactNode;
}

/** Loads an offline list, and says when what is shown is only this computer's copy. */
export function OfflineListView(props: OfflineListViewProps) {
  const { noun, solutionId, load, release, items, children } = props;
  // Entries that wait for the user's word are counted apart: loading again doesn't send them, so
  // they must not keep the timer running.
  const unsent = items.filter((item) => item.unsent && !item.waits).length;
  const waiting = items.filter((item) => item.waits).length;
  const { error, isPending, isFetching, refetch } = useQuery({
    queryKey: listKey(noun, solutionId),
    // The query carries just state and error; the rows arrive through `items`.
    queryFn: ({ signal }) => load(solutionId, signal).then(() => null),
    // Repeats every 30 seconds while something is unsent and the last attempt succeeded or didn't
    // reach the service. After a refusal it yields false, which stops the timer; the button still
    // works.
    refetchInterval: ({ state }) =>
      unsent > 0 && (!state.error || isUnreachable(state.error)) && RETRY_MS,
  });
  const retry = () => void refetch();
  // Loads again after the release, so that the list catches up.
  const send = useMutation({ mutationFn: () => release(solutionId), onSuccess: retry });

  // Full-page states are for an empty list alone; with rows at hand, a failure becomes a notice
  // above them.
  if (items.length === 0 && isPending)
    return (
      <p role="status" className="py-12 text-center text-muted">
        加载中...
      </p>
    );
  if (items.length === 0 && error)
    return <ErrorState title={`${noun}加载失败`} text={failureText(error)} onRetry={retry} />;

  const state = unsent > 0 ? `${unsent} 项${noun}暂存在本机，尚未同步` : '以下为本机保存的副本';
  return (
    <div className="space-y-3">
      {(error || unsent > 0) && (
        <RetryNotice busy={isFetching} onRetry={retry}>
          {error ? `${state}：${failureText(error)}` : state}
        </RetryNotice>
      )}
      {waiting > 0 && (
        <Notice
          tone="warn"
          action={
            <Button size="small" look="quiet" busy={send.isPending} onClick={() => send.mutate()}>
              发送
            </Button>
          }
        >
          {waiting} 项{noun}只保存在这台电脑上，尚未发送到服务
        </Notice>
      )}
      {children}
    </div>
  );
}
