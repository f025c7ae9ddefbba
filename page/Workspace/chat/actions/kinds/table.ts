import { calculate } from './calculate.tsx';
import { docgen, file_write } from './documents.tsx';
import { batch_analyze, dir_scan } from './folders.tsx';
import { schedule, watch } from './jobs.tsx';
import { kb_query, memory_recall, memory_save, offline_hint } from './knowledge.tsx';
import { clipboard_write, notify, show_copilot_card, system_notify } from './messages.ts';
import { app_open } from './open.ts';
import { pipeline } from './pipeline/run.tsx';
import { accessibility_read, app_read, file_read, web_read } from './readers.tsx';

/** Every kind of action that an answer can propose, by the service's name for it. */
export const KINDS = {
  clipboard_write,
  notify,
  kb_query,
  show_copilot_card,
  memory_recall,
  offline_hint,
  docgen,
  app_open,
  calculate,
  memory_save,
  system_notify,
  accessibility_read,
  file_read,
  web_read,
  app_read,
  dir_scan,
  batch_analyze,
  pipeline,
  schedule,
  watch,
  file_write,
};

export type ActionKind = keyof typeof KINDS;
type ReadingOf<Name extends ActionKind> = ReturnType<(typeof KINDS)[Name]['read']>;
export type OutputOf<Name extends ActionKind> = Awaited<ReturnType<ReadingOf<Name>['perform']>>;
