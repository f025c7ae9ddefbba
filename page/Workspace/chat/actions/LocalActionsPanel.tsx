/*
 * Draws what one chat message proposes to do locally, as a chain or a plain list, followed by the
 * notices, the closing line, the reply cards and the results. Actions, statuses and results are
 * matched by position in the answer's list, so these must keep the same order. The panel holds no
 * state: a press on the run-all button passes the message id to runAllActions, and what is shown
 * follows from the message that comes in.
 */
import { hasZideverBridge } from '#page/service/bridge.ts';
import { Button } from '#page/ui/actions/Button.tsx';
import { Badge } from '#page/ui/data/Badge.tsx';
import { Emoji } from '#page/ui/data/Emoji.tsx';
import { Notice } from '#page/ui/states/Notice.tsx';
import type { ChatMessage } from '../stores/records.ts';
import { ChainView, PlainView } from './ActionViews.tsx';
import { AnswerCopilotCard } from './reply/AnswerCopilotCard.tsx';
import { ActionResult } from './results/ActionResult.tsx';
import { isDone, runAllActions, runnablePositions } from './run/runs.ts';

/** What was read only in part may have gone on as the whole. */
function hasWarnings(result: unknown): boolean {
  // The cast checks nothing. A result of another shape, or none at all, simply has neither member.
  const notes = result as { warnings?: string[]; truncated?: boolean } | undefined;
  // An empty warnings list counts as no warning.
  return Boolean(notes?.truncated || notes?.warnings?.length);
}

/** What an answer proposes to do on this computer, how far that is, and what came of it. */
export function LocalActionsPanel({ message }: { message: ChatMessage }) {
  const { id, localActions: actions = [], localActionStatus: statuses = {} } = message;
  const {
    localActionResults: results,
    localActionRun: run,
    localActionsLeftOut: leftOut,
  } = message;
  const runnable = runnablePositions(message);
  // An action that has already run by itself keeps the panel, and with it the result, in view even
  // where nothing is runnable.
  if (runnable.length === 0 && !Object.values(statuses).includes('auto_done')) return null;

  // Compared with undefined because 0 is a real position: an action that depends on the first one
  // has depends_on 0.
  const isChain = actions.some(({ depends_on }) => depends_on !== undefined);
  // Looks at every proposed action, not just the runnable ones, so a single unfinished one holds
  // back the closing line.
  const allDone = actions.every((_, at) => isDone(statuses[at]));
  const isPartial = Object.values(results ?? {}).some(hasWarnings);
  const title = isChain ? '操作链' : '可执行操作';
  return (
    <section aria-label={title} className="space-y-2">
      <div className="flex min-h-7 items-center gap-2">
        <h3 className="flex flex-1 items-center gap-2 text-caption text-muted">
          <Emoji>⚡</Emoji>
          {title}
          {isChain && <Badge>{actions.length} 步</Badge>}
        </h3>
        {runnable.length >= 2 && !allDone && hasZideverBridge() && (
          <Button
            size="small"
            busy={run?.all}
            disabled={run !== undefined}
            onClick={() => void runAllActions(id)}
          >
            {run?.all ? '执行中...' : '全部执行'}
          </Button>
        )}
      </div>
      {isChain ? <ChainView message={message} /> : <PlainView message={message} />}
      {!!leftOut && (
        <Notice tone="warn">
          {`回答共提出 ${actions.length + leftOut} 项操作，这里只列出前 ${actions.length} 项。其余 ${leftOut} 项不会执行，如有需要，请让专家分批给出。`}
        </Notice>
      )}
      {allDone && (
        <p role="status" className={`text-caption ${isPartial ? 'text-warn' : 'text-good'}`}>
          {isPartial
            ? '操作已完成，但有未处理或需要核对的内容，请看下方说明'
            : leftOut
              ? '✓ 以上操作已全部完成'
              : '✓ 全部操作已完成'}
        </p>
      )}
      {actions.map(
        ({ type }, at) =>
          type === 'show_copilot_card' && (
            <AnswerCopilotCard key={at} message={message} position={at} />
          ),
      )}
      {actions.map((action, at) => (
        <ActionResult key={at} action={action} output={results?.[at]} />
      ))}
      {!hasZideverBridge() && (
        <p className="text-caption text-faint">需在桌面端运行才能执行本地操作</p>
      )}
    </section>
  );
}
