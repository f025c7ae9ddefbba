import { lookUp } from '#page/ui/format/index.ts';
import type { LocalAction } from '../../stores/records.ts';
import { labelOf, type ActionKind } from '../kinds.ts';
import { calculate } from './calculate.ts';
import { paramsOf, required, type ActionCall } from './call.ts';
import { generateDocument, openTarget, writeFile } from './files.ts';
import { scheduleJob, watchFolder } from './jobs.ts';
import { answerOffline, noteKnowledgeQuery, recallMemory, saveFact } from './knowledge.ts';
import { copyText, notifyBySystem, notifyInPage, queueReply } from './messages.ts';
import { runPipeline } from './pipeline.ts';
import {
  analyzeFolder,
  readChatWindow,
  readFile,
  readQuotePage,
  readWebPage,
  scanFolder,
} from './readers.ts';

const PERFORMERS = {
  docgen: generateDocument,
  file_write: writeFile,
  app_open: openTarget,
  calculate,
  file_read: readFile,
  web_read: readWebPage,
  app_read: readQuotePage,
  accessibility_read: readChatWindow,
  dir_scan: scanFolder,
  batch_analyze: analyzeFolder,
  pipeline: runPipeline,
  schedule: scheduleJob,
  watch: watchFolder,
  clipboard_write: copyText,
  notify: notifyInPage,
  system_notify: notifyBySystem,
  show_copilot_card: queueReply,
  memory_save: saveFact,
  memory_recall: recallMemory,
  offline_hint: answerOffline,
  kb_query: noteKnowledgeQuery,
} satisfies Record<ActionKind, (call: ActionCall) => unknown>;

export type OutputOf<Kind extends ActionKind> = Awaited<ReturnType<(typeof PERFORMERS)[Kind]>>;

type Circumstances = Pick<ActionCall, 'input' | 'agentBaseUrl' | 'byItself' | 'report'>;

/** Answers the action's output, or throws why it failed. Whether it may run is the caller's business. */
export async function executeLocalAction(
  action: LocalAction,
  { input, agentBaseUrl, byItself = false, report = () => undefined }: Partial<Circumstances> = {},
): Promise<unknown> {
  const { type, target, params, malformed } = action;
  const bridge = required(globalThis.zideverBridge, '桌面接口不可用（需在桌面端运行）');
  const perform = required(
    lookUp<(call: ActionCall) => unknown>(PERFORMERS, type),
    `未知操作类型: ${type || '（空）'}`,
  );
  if (malformed) throw new Error(`操作的 ${malformed} 格式不正确`);
  return perform({
    bridge,
    label: labelOf(action),
    target,
    params: paramsOf(params),
    input,
    agentBaseUrl,
    byItself,
    report,
  });
}
