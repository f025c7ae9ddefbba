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

const ITEMS_PER_SLICE = 500;

const writeInWorker = inWorker<WriteJob, Written>('local-app/pipeline/output/write.worker.ts', {
  timeoutMs: 120_000,
  memoryMb: 2048,
});

export async function writeOutput(format: OutputFormat, content: Content): Promise<Written> {
  const { datum } = content;
  if (!Array.isArray(datum)) return writeInWorker({ format, content });
  const slices = await toSlices(datum, ITEMS_PER_SLICE);
  return writeInWorker({ format, content: { ...content, datum: undefined }, slices });
}
