import * as z from 'zod/mini';
import type { ChangeCheckResult } from '#bridge/records/web-reader.ts';
import { checked } from '../../support/values/checked.ts';
import { maybe } from '../../support/values/maybe.ts';
import { readRequested } from './requests.ts';

const ruleSchema = z.object({
  url: z.string(),
  selector: maybe(z.string()),
  lastHash: maybe(z.string()),
});

/** Callers keep these hashes: the formula must not change. */
function simpleHash(text: string): string {
  let hash = 0;
  for (let index = 0; index < text.length; index += 1) {
    hash = (Math.imul(hash, 31) + text.charCodeAt(index)) | 0;
  }
  return hash.toString(36);
}

export async function checkForChanges(rule: unknown): Promise<ChangeCheckResult> {
  const { url, selector, lastHash } = checked(ruleSchema, rule);
  const page = await readRequested({ url, selector, timeout: 20_000 });
  // One bad read is no change, and leaves the caller's chain of hashes whole.
  if (!page.success || !page.text) return { changed: false, newHash: lastHash ?? '', text: '' };
  const newHash = simpleHash(page.text);
  return { changed: lastHash !== undefined && lastHash !== newHash, newHash, text: page.text };
}
