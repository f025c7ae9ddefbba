import type { ActionKind } from '../kinds.ts';
import { calculate } from './calculate.ts';
import type { ActionCall } from './call.ts';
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

export const PERFORMERS = {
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
