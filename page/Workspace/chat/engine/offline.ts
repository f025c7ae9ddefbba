import type { OfflineAnswer } from '#bridge/records/inference.ts';
import { askBackEnd } from '#page/service/bridge.ts';
import { ChatMessageStore } from '../stores/message-store.ts';
import { openAnswer, persistAnswer } from './answer.ts';
import type { Asked } from './query.ts';
import { offlineText } from './texts.ts';

/** The last of the conversation's questions is the one that is being answered. */
const earlierQuestions = (): string[] =>
  ChatMessageStore.getState()
    .messages.filter(({ role }) => role === 'user')
    .slice(-5, -1)
    .map(({ content }) => content);

const answerOffline = async (question: string, solutionId: string): Promise<OfflineAnswer> =>
  (await askBackEnd((bridge) =>
    bridge.inference.answer(question, solutionId, earlierQuestions()),
  )) ?? {
    text: '⚡ 当前处于离线状态，AI 对话暂不可用。\n\n请连接网络后重试。',
    source: 'fallback',
    confidence: 0,
    references: [],
    suggestOnline: true,
  };

/** What this computer can say by itself. */
export async function replyOffline({ question, files, solution }: Asked) {
  // The names of its files stand in a question, but say nothing about it.
  const text = files.reduce((rest, { name }) => rest.replace(`📎 ${name}`, ''), question);
  const answer = await answerOffline(text, solution.id);
  return { source: answer.source, content: offlineText(answer, files.length > 0) };
}

/** Answers without asking the service. */
export async function answerHere(asked: Asked): Promise<void> {
  const { role } = asked.agent;
  const { addMessage } = ChatMessageStore.getState();
  const id = addMessage({ role: 'assistant', content: '', agentRole: role, streaming: true });
  const answer = openAnswer(id, '');
  answer.write((await replyOffline(asked)).content);
  answer.finish();
  persistAnswer(id, await asked.conversationId);
}
