import type { ReactNode } from 'react';
import { isRecord } from '#page/service/requests/schema.ts';
import { lookUp } from '#page/ui/format/index.ts';
import type { LocalAction } from '../../stores/records.ts';
import type { ActionKind, OutputOf } from '../kinds/table.ts';
import { BatchAnalyzeResultCard, DirScanResultCard } from './FolderCards.tsx';
import { MemoryRecallCard, MemorySavedCard } from './MemoryCards.tsx';
import { OfflineAnswerCard } from './OfflineAnswerCard.tsx';
import { PipelineResultCard } from './PipelineResultCard.tsx';
import { CalcResultCard, ReadResultCard, SavedFileCard } from './PlainCards.tsx';
import { ScheduleCreatedCard } from './ScheduleCreatedCard.tsx';
import { SheetTables } from './SheetTables.tsx';

type Draw<Output> = (output: Output) => ReactNode;

const CARDS: { [Kind in ActionKind]?: Draw<OutputOf<Kind>> } = {
  dir_scan: (result) => <DirScanResultCard result={result} />,
  batch_analyze: (result) => <BatchAnalyzeResultCard result={result} />,
  pipeline: (result) => <PipelineResultCard result={result} />,
  schedule: (job) => <ScheduleCreatedCard job={job} type="schedule" />,
  watch: (job) => <ScheduleCreatedCard job={job} type="watch" />,
  memory_save: ({ saved, fact }) => <MemorySavedCard fact={fact} saved={saved} />,
  memory_recall: ({ summary }) => <MemoryRecallCard summary={summary} />,
  offline_hint: (answer) => <OfflineAnswerCard answer={answer} />,
  calculate: (output) => <CalcResultCard output={output} />,
  docgen: ({ filePath, warnings }) => <SavedFileCard path={filePath} warnings={warnings} />,
  file_write: ({ filePath, warnings }) => <SavedFileCard path={filePath} warnings={warnings} />,
  file_read: (file) => (
    <ReadResultCard sign="📂" title={file.fileName} output={file}>
      {file.tables?.length ? <SheetTables file={file} /> : undefined}
    </ReadResultCard>
  ),
  web_read: (page) => <ReadResultCard sign="🌐" title={page.title || page.url} output={page} />,
  app_read: (page) => <ReadResultCard sign="👁" title={page.title || page.url} output={page} />,
  accessibility_read: (chat) => (
    <ReadResultCard sign="🔎" title={chat.windowTitle || chat.app} output={chat} />
  ),
};

/** The card of an action's output, where its kind has one. */
export function ActionResult({ action, output }: { action: LocalAction; output: unknown }) {
  const draw = lookUp(CARDS, action.type) as Draw<unknown> | undefined;
  return isRecord(output) && draw?.(output);
}
