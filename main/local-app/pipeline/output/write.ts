import { errorMessage } from '../../../support/error-message.ts';
import { inWorker } from '../../../support/workers/run-worker.ts';
import { toSlices } from '../../../support/workers/slices.ts';
import type { Content } from './content.ts';

export const OUTPUT_FORMATS = ['xlsx', 'docx', 'pptx', 'json', 'csv'] as const;
export type OutputFormat = (typeof OUTPUT_FORMATS)[number];

export interface WriteJob {
  format: OutputFormat;
  content: Content;
  /** Of a datum that is a list: its items in slices, in its place. */
  slices?: Blob[];
}

export interface Written {
  bytes: Uint8Array;
  /** Those of the content, and what the format had to leave out. */
  warnings: string[];
}

/** In the format that it got in the end. */
export interface NewFile extends Written {
  format: OutputFormat;
}

const ITEMS_PER_SLICE = 500;

const writeInWorker = inWorker<WriteJob, Written>('local-app/pipeline/output/write.worker.ts', {
  timeoutMs: 120_000,
  memoryMb: 2048,
});

/** Each asks less of its writer than the one before, so that hours of finished answers are in some file at the end. */
const formsOf = (
  format: OutputFormat,
): { format: OutputFormat; isPlain: boolean; note: string }[] => [
  { format, isPlain: false, note: '' },
  { format, isPlain: true, note: '排版未能完成，内容以纯文本写入' },
  { format: 'csv', isPlain: true, note: '文档未能生成，内容已存为 CSV 表格' },
];

export async function writeOutput(
  wanted: OutputFormat,
  content: Content,
  signal: AbortSignal,
): Promise<NewFile> {
  const { datum, warnings } = content;
  const slices = Array.isArray(datum) ? await toSlices(datum, ITEMS_PER_SLICE) : undefined;
  let failure: unknown;
  for (const { format, isPlain, note } of formsOf(wanted)) {
    signal.throwIfAborted();
    try {
      const written = await writeInWorker({
        format,
        slices,
        content: {
          ...content,
          isPlain,
          datum: slices ? undefined : datum,
          warnings: note ? [...warnings, `${note}（${errorMessage(failure)}）`] : warnings,
        },
      });
      return { ...written, format };
    } catch (error) {
      failure ??= error;
    }
  }
  throw failure;
}
