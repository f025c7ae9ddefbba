import type { DocumentFormat } from '#bridge/records/documents.ts';
import { inWorker } from '../support/workers/run-worker.ts';

export interface RenderJob {
  format: DocumentFormat;
  /** The format's payload. The engine checks its shape. */
  data: unknown;
}

export interface Rendered {
  bytes: Uint8Array;
  /** What was passed over or could not be written, in words for the user. */
  notes: string[];
}

/** The engines run in a thread, and each is loaded when it is first needed. */
export const renderDocument = inWorker<RenderJob, Rendered>('docgen/render.worker.ts', {
  timeoutMs: 120_000,
  memoryMb: 2048,
});
