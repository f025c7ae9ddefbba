import { whileUnderWay } from '#page/service/under-way.ts';
import { ConversationStore } from '../../stores/conversation-store.ts';
import { ChatMessageStore } from '../../stores/message-store.ts';
import type { ChatMessage, LocalAction, LocalActionStatus } from '../../stores/records.ts';
import { runActionChain } from './chain.ts';
import { askToRun, needConsent, runsByItself } from './consent.ts';
import { doneTitleOf, settleAction, titleOf } from './read-action.ts';
import { noteWritten, originsIn, pathsIn, type Origins } from './written.ts';

// Runs of an answer's actions. Their state is kept on its message, read afresh at each step: runs can overlap.

/** More at once, with nobody there, is no ordinary answer. */
const MOST_BY_ITSELF = 5;

const { updateMessage, appendToMessage } = ChatMessageStore.getState();
/** What all answers of the conversation would write. */
const plannedWrites = (): Origins =>
  originsIn(ChatMessageStore.getState().messages.map(({ localActions = [] }) => localActions));
const messageOf = (id: string): ChatMessage | undefined =>
  ChatMessageStore.getState().findMessage(id);

export const isDone = (status: LocalActionStatus | undefined): boolean =>
  status === 'auto_done' || status === 'user_done';

/** The user's to press: all but what the automatic run has done or is doing. */
export const runnablePositions = (message: ChatMessage): number[] =>
  [...(message.localActions ?? []).keys()].filter((at) => {
    const status = message.localActionStatus?.[at];
    return status === 'pending'
      ? message.localActionRun?.positions.includes(at)
      : status !== 'auto_done';
  });

/** Without a status it stands as it did before: offered, not run. */
function record(
  id: string,
  at: number,
  status: LocalActionStatus | undefined,
  output?: unknown,
  error?: string,
): void {
  const message = messageOf(id);
  updateMessage(id, {
    localActionStatus: { ...message?.localActionStatus, [at]: status },
    localActionResults: { ...message?.localActionResults, [at]: output },
    localActionErrors: { ...message?.localActionErrors, [at]: error },
  });
}

/** Of a stored answer only the text comes back: it tells what was done, and where the files are. */
function storeOutcome(id: string): void {
  const message = messageOf(id);
  if (!message) return;
  const {
    content,
    answerLength,
    localActions = [],
    localActionStatus,
    localActionResults,
  } = message;
  const lines = localActions.flatMap((action, at) => {
    if (!isDone(localActionStatus?.[at])) return [];
    const output = localActionResults?.[at];
    const files = pathsIn(output).map((path) => `\`${path}\``);
    return [[`✓ ${doneTitleOf(action, output)}`, ...files].join('  \n')];
  });
  if (lines.length === 0) return;
  const text = `${content.slice(0, answerLength)}\n\n---\n${lines.join('  \n')}`;
  ConversationStore.getState().updateStored(id, text);
}

function run(id: string, actions: LocalAction[], positions: number[], done: LocalActionStatus) {
  // All at once, so that none that waits its turn can be started a second time.
  for (const at of positions) record(id, at, 'pending');
  const statuses = { running: 'pending', completed: done, failed: 'failed' } as const;
  const running = runActionChain(
    actions,
    positions,
    ({ index, status, output, error }) => {
      if (status === 'waiting') record(id, index, undefined, undefined, error || undefined);
      else record(id, index, statuses[status], output, error);
      if (status === 'completed') noteWritten(output, actions, index);
    },
    {
      byItself: done === 'auto_done',
      agentBaseUrl: messageOf(id)?.agentBaseUrl,
      earlierOutput: (at) => {
        const message = messageOf(id);
        return isDone(message?.localActionStatus?.[at])
          ? message?.localActionResults?.[at]
          : undefined;
      },
    },
  );
  const [first] = positions.flatMap((at) => actions[at] ?? []);
  return whileUnderWay(
    `本机操作「${first ? titleOf(first) : ''}」`,
    running.finally(() => storeOutcome(id)),
  );
}

/** What the answer marks as automatic and is safe, as far as a few. One that needs a step of the user's waits with it. */
export async function autoExecuteSafeActions(
  actions: LocalAction[],
  messageId: string,
): Promise<void> {
  const positions: number[] = [];
  const [planned, own] = [plannedWrites(), originsIn([actions])];
  for (const [at, action] of actions.entries()) {
    if (positions.length === MOST_BY_ITSELF) break;
    const ready = action.depends_on === undefined || positions.includes(action.depends_on);
    if (ready && runsByItself(action, planned, own)) positions.push(at);
  }
  if (positions.length === 0) return;
  const entries = await run(messageId, actions, positions, 'auto_done');
  if (entries.some(({ status }) => status === 'failed')) return;
  // Markdown breaks a line only after two blanks.
  const lines = entries
    .filter(({ status }) => status === 'completed')
    .map(({ action, output }) => `✓ ${doneTitleOf(action, output)}`);
  if (lines.length > 0) appendToMessage(messageId, `\n\n---\n${lines.join('  \n')}`);
}

/** Runs those of the positions that are still open, with the user's yes where one is needed. */
async function runForUser(id: string, wanted: (at: number) => boolean, all: boolean) {
  const message = messageOf(id);
  const bridge = globalThis.zideverBridge;
  if (!message?.localActions || message.localActionRun || !bridge) return [];
  const { localActions: actions, localActionStatus: statuses } = message;
  const positions = runnablePositions(message).filter(
    (at) => wanted(at) && !isDone(statuses?.[at]),
  );
  const chosen = actions.filter((_, at) => positions.includes(at));
  if (chosen.length === 0) return [];
  updateMessage(id, { localActionRun: { positions, all } });
  try {
    for (const action of chosen) await settleAction(action, bridge);
    const planned = plannedWrites();
    if (needConsent(chosen, planned) && !(await askToRun(chosen, planned))) return [];
    // The yes was to what stood in the question.
    if (messageOf(id)?.localActions !== actions) return [];
    return await run(id, actions, positions, 'user_done');
  } finally {
    updateMessage(id, { localActionRun: undefined });
  }
}

export const runOneAction = (messageId: string, position: number): Promise<unknown> =>
  runForUser(messageId, (at) => at === position, false);

export async function runAllActions(messageId: string): Promise<void> {
  const entries = await runForUser(messageId, () => true, true);
  if (entries.length === 0 || messageOf(messageId)?.content.includes('操作完成')) return;
  const failed = entries.filter(({ status }) => status === 'failed').length;
  const counts = `${entries.length - failed} 项完成${failed > 0 ? `，${failed} 项失败` : ''}`;
  appendToMessage(messageId, `\n\n---\n⚡ 操作完成：${counts}`);
}
