/*
 * Takes requests as they arrive from a channel, checks them and passes them to `readWebPage`.
 * Batches and presets both end in `readRequested`, where the limit is counted and failures become
 * records, so one bad page doesn't stop the rest.
 */
import * as z from 'zod/mini';
import type { WebReadResult } from '#bridge/records/web-reader.ts';
import { attempt } from '../../platform/register.ts';
import { checked, checkedText } from '../../support/values/checked.ts';
import { maybe, withFallback } from '../../support/values/maybe.ts';
import { ipcRateLimit } from '../../support/guards.ts';
import { rowOf } from '../../support/values/row-of.ts';
import { PRESET_SOURCES } from './presets.ts';
import { readWebPage } from './read.ts';

const READS_A_MINUTE = 20;

/** Other fields fall away, and so does `customScript`. */
const requestSchema = z.object({
  url: withFallback(z.string(), ''),
  selector: maybe(z.string()),
  waitFor: maybe(z.string()),
  timeout: maybe(z.number()),
  useMainSession: maybe(z.boolean()),
  extractLinks: maybe(z.boolean()),
  extractTables: maybe(z.boolean()),
});

/** Every page that a caller asks for comes through here, so that all count against one limit. */
export async function readRequested(request: unknown): Promise<WebReadResult> {
  // Read leniently before the real check, so that even a refused request is answered with its
  // address, or with an empty one.
  const url = z.object({ url: z.string() }).safeParse(request).data?.url ?? '';
  // Counted before the shape is checked, so a malformed request uses up a read too.
  if (!ipcRateLimit('webReader:read', READS_A_MINUTE)) {
    return { success: false, url, error: '调用频率超限，请稍后重试' };
  }
  return { url, ...(await attempt(() => readWebPage(checked(requestSchema, request)))) };
}

/** One page at a time, as a person would. */
export async function readMultiplePages(requests: unknown): Promise<WebReadResult[]> {
  const results: WebReadResult[] = [];
  // Only the list itself is checked here; a wrong item fails in its own turn.
  for (const request of checked(z.array(z.unknown()), requests)) {
    results.push(await readRequested(request));
  }
  return results;
}

export async function readPreset(given: unknown): Promise<WebReadResult[]> {
  const key = checkedText(given);
  // A key such as "constructor" finds no row and is answered as unknown.
  const source = rowOf(PRESET_SOURCES, key);
  if (source) return readMultiplePages(source);
  return [{ success: false, url: '', error: `未知数据源: ${key}` }];
}
