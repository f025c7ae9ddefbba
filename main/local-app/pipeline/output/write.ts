import { setImmediate as nextTurn } from 'node:timers/promises';
import { inWorker } from '../../../support/workers/run-worker.ts';
import type { Content } from './content.ts';

export const OUTPUT_FORMATS = ['xlsx', 'docx', 'pptx', 'json', 'csv'] as const;
export type OutputFormat = (typeof OUTPUT_FORMATS)[number];

export interface WriteJob {
  format: OutputFormat;
  content: Content;
  /** Of a datum that is a list: its items as pieces of JSON, in its place. */
  slices?: Blob[];
}

export interface Written {
  bytes: Uint8Array;
  /** Those of the content, and what the format had to leave out. */
  warnings: string[];
}

const ITEMS_PER_SLICE = 1000;

const writeInWorker = inWorker<WriteJob, Written>('local-app/pipeline/output/write.worker.ts', {
  timeoutMs: 120_000,
  memoryMb: 2048,
});

/** Copying a million cells to the thread at once would halt the back end. A blob goes there without a copy. */
export async function writeOutput(format: OutputFormat, content: Content): Promise<Written> {
  const { datum } = content;
  if (!Array.isArray(datum)) return writeInWorker({ format, content });
  const slices: Blob[] = [];
  for (let at = 0; at < datum.length; at += ITEMS_PER_SLICE) {
    slices.push(new Blob([JSON.stringify(datum.slice(at, at + ITEMS_PER_SLICE))]));
    await nextTurn();
  }
  return writeInWorker({ format, content: { ...content, datum: undefined }, slices });
}
