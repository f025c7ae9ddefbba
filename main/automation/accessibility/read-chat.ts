import type { ChatItem, ChatReadResult } from '#bridge/automation/accessibility.ts';
import { platform } from '../../platform/index.ts';
import { attempt } from '../../platform/register.ts';
import { NO_WINDOW } from '../../platform/ui-automation/order.ts';
import { isText } from '../../support/values/checked.ts';
import { rowOf } from '../../support/values/row-of.ts';
import { APP_PROCESS_MAP } from './apps.ts';
import { stopping } from './state.ts';

const toItem = ({ content }: { content: string }, at: number): ChatItem => ({
  sender: `msg_${at}`,
  content,
  isCustomer: at % 2 === 0,
});

async function read(appKey: unknown) {
  if (!platform.uiAutomation) throw new Error('Accessibility 仅支持 Windows');
  const processes = rowOf(APP_PROCESS_MAP, appKey);
  if (!processes) throw new Error(`不支持的应用: ${appKey}`);
  const answer = await platform.uiAutomation({ task: 'read', processes }, stopping.signal);
  if (!answer.success) {
    throw new Error(answer.error === NO_WINDOW ? '未找到目标应用窗口' : answer.error);
  }
  const { messages = [], windowTitle } = answer;
  return { success: true, messages: messages.map(toItem), windowTitle };
}

export const readChatMessages = async (appKey: unknown): Promise<ChatReadResult> => ({
  app: isText(appKey) ? appKey : '',
  messages: [],
  ...(await attempt(() => read(appKey))),
});
