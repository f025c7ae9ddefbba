/*
 * Draws the local actions of one message, either as a chain of dependent steps or as separate
 * buttons. Both views build on the same rows, which join each action with the status, result and
 * error that the message keeps under its position. A press runs the action and then brings its
 * panel into view. The views hold no state of their own: progress shows when the message is drawn
 * again.
 */
import type { MouseEvent } from 'react';
import { hasZideverBridge } from '#page/service/bridge.ts';
import { Button } from '#page/ui/actions/Button.tsx';
import { Emoji } from '#page/ui/data/Emoji.tsx';
import { Progress } from '#page/ui/data/Progress.tsx';
import { Steps, type Step } from '#page/ui/data/Steps.tsx';
import { Notice } from '#page/ui/states/Notice.tsx';
import type { ChatMessage } from '../stores/records.ts';
import { actionTypeIcon, doneTitleOf, titleOf } from './run/read-action.ts';
import { runnablePositions, runOneAction } from './run/runs.ts';

/**
 * Who started an action makes no difference to how its step looks, so both kinds of done become
 * one.
 */
const STATES = { pending: 'now', auto_done: 'done', user_done: 'done', failed: 'failed' } as const;

/** Later than this, the user may be reading somewhere else. */
const AT_ONCE_MS = 500;

/** The conversation holds still right after a press, so a result that comes at once would stay out of sight. */
async function runAndShow(button: Element, messageId: string, at: number): Promise<void> {
  // Looked up before the wait: a chain step loses its button once it is done, and a removed button
  // has no section around it any more.
  const panel = button.closest('section');
  const began = performance.now();
  await runOneAction(messageId, at);
  if (performance.now() - began > AT_ONCE_MS) return;
  // Waits for the next frame, so the result can be drawn first. With "nearest" nothing moves if
  // the panel is in view already.
  requestAnimationFrame(() => panel?.scrollIntoView({ block: 'nearest' }));
}

/**
 * Status, result and error are found by position, so a row must keep its original index even where
 * a view leaves some rows out.
 */
const rowsOf = (message: ChatMessage) =>
  (message.localActions ?? []).map((action, at) => {
    const status = message.localActionStatus?.[at];
    const state: Step['state'] = status ? STATES[status] : 'todo';
    const result = message.localActionResults?.[at];
    // Once done, the name is made from the result as well, since what happened can differ from
    // what was proposed.
    const name = state === 'done' ? doneTitleOf(action, result) : titleOf(action);
    return {
      at,
      action,
      status,
      state,
      name,
      icon: <Emoji>{actionTypeIcon(action.type)}</Emoji>,
      // A result's card tells the failure itself.
      error: result ? undefined : message.localActionErrors?.[at],
      button: {
        title: name,
        // The browser sets currentTarget only while the event is being handled, so the button is
        // read here and not after a wait.
        onClick: (event: MouseEvent) => void runAndShow(event.currentTarget, message.id, at),
      },
    };
  });

/** Steps that build on each other. */
export function ChainView({ message }: { message: ChatMessage }) {
  const rows = rowsOf(message);
  const run = message.localActionRun;
  // Failed steps don't count: with one of three done and one failed, the bar stands at 33 percent.
  const done = rows.filter(({ state }) => state === 'done').length;
  // A dependency is compared with undefined because 0 is a valid position, shown as step 1. While
  // all steps run, their buttons are gone; while a single one runs, they are disabled. An error on
  // a step that hasn't failed is drawn as a warning.
  const steps = rows.map(({ at, action, state, name, icon, error, button }): Step => ({
    id: `${at}`,
    state,
    name: (
      <span className="wrap-anywhere">
        {icon} {name}
        {action.depends_on !== undefined && (
          <span className="ml-2 text-caption whitespace-nowrap text-faint">
            ← 步骤 {action.depends_on + 1}
          </span>
        )}
      </span>
    ),
    aside: (state === 'todo' || state === 'failed') && !run?.all && hasZideverBridge() && (
      <Button size="small" disabled={run !== undefined} {...button}>
        执行
      </Button>
    ),
    detail: error && (
      <span
        role="alert"
        className={`wrap-anywhere ${state === 'failed' ? 'text-bad' : 'text-warn'}`}
      >
        {error}
      </span>
    ),
  }));
  return (
    <>
      {rows.length > 1 && (
        <div className="flex items-center gap-3 text-caption whitespace-nowrap text-muted tabular-nums">
          <Progress label="操作进度" percent={Math.round((done / rows.length) * 100)} />
          {done}/{rows.length} 步完成
        </div>
      )}
      <Steps label="操作步骤" steps={steps} />
    </>
  );
}

/**
 * Only finished states have a sign. A button not pressed yet shows its action's icon, and a
 * running one shows neither.
 */
const SIGNS = {
  done: <span className="text-good">✓</span>,
  failed: <span className="text-bad">✗</span>,
};

/** Actions that stand each for itself. */
export function PlainView({ message }: { message: ChatMessage }) {
  const rows = rowsOf(message);
  // Actions that ran by themselves become plain lines, and those listed here become buttons. The
  // positions are those of the message, so they can be compared with each row's index.
  const runnable = runnablePositions(message);
  return (
    <>
      {rows.map(
        ({ at, status, icon, name }) =>
          status === 'auto_done' && (
            <p key={at} className="wrap-anywhere text-muted">
              {SIGNS.done} {icon} {name}
            </p>
          ),
      )}
      <div className="flex flex-wrap gap-2 empty:hidden">
        {rows.map(
          ({ at, state, icon, name, button }) =>
            runnable.includes(at) && (
              <Button
                key={at}
                busy={state === 'now'}
                disabled={state === 'done' || !hasZideverBridge()}
                {...button}
              >
                {state === 'todo' ? icon : state !== 'now' && SIGNS[state]}
                <span className="max-w-120 truncate @max-xl:max-w-56">
                  {state === 'now' ? '执行中...' : name}
                </span>
              </Button>
            ),
        )}
      </div>
      {rows.map(
        ({ at, name, state, error }) =>
          error && (
            <Notice key={at} tone={state === 'failed' ? 'bad' : 'warn'}>
              {rows.length > 1 && `${name}：`}
              {error}
            </Notice>
          ),
      )}
    </>
  );
}
