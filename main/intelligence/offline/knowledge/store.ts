import { onExchange } from '../../../storage/database/database.ts';
import { db, setDb } from '../../../storage/database/link.ts';
import {
  listCacheEntries,
  setCacheEntry,
  touchCacheEntry,
} from '../../../storage/tables/cache-entries.ts';
import {
  isNumber,
  isText,
  listOf,
  optional,
  recordWith,
  type ValueOf,
} from '#main/support/values/checked.ts';
import { asRulesSay } from '../classify.ts';
import { compilePatterns, matchingLists } from './outside-patterns.ts';
import { buildTfIdfIndex, semanticSearch, type SearchIndex } from './search.ts';
import { BUILTIN_SNIPPETS, type KnowledgeSnippet } from './snippets.ts';

const PREFIX = 'kb_snippet_';
const MOST_CACHED = 200;
const HOUR_MS = 3_600_000;

interface CachedSnippet extends KnowledgeSnippet {
  patterns: RegExp[];
}

let cached: CachedSnippet[] = [];
let ready = false;
let index: SearchIndex | undefined;

export const setInferenceDb = setDb;

/** What a row of the answer cache holds for a snippet. Placeholders of its warm-up and damaged rows are none. */
const isContent = recordWith({
  patterns: listOf(isText),
  answer: isText,
  category: optional(isText),
  confidence: optional(isNumber),
  _warmup: (value): value is unknown => value !== true,
});

type Content = ValueOf<typeof isContent>;

const isRequest = recordWith({
  id: (id): id is string | number => (isText(id) && id !== '') || isNumber(id),
  solutionId: isText,
  confidence: isNumber,
  ttlHours: optional(isNumber),
});

const toSnippet = (id: string, content: Content): CachedSnippet => ({
  id,
  patterns: compilePatterns(content.patterns),
  answer: content.answer,
  category: content.category ?? 'general',
  confidence: content.confidence ?? 0.8,
});

function readRow(row: { cache_key: string; content_json: string }): CachedSnippet[] {
  try {
    const content: unknown = JSON.parse(row.content_json);
    return isContent(content) ? [toSnippet(row.cache_key, content)] : [];
  } catch {
    return [];
  }
}

/** Once per run, with the first question: the start of the program doesn't wait for it. */
export function initLocalInference(): void {
  if (ready) return;
  ready = true;
  try {
    if (db) cached = listCacheEntries(db, PREFIX, MOST_CACHED).flatMap(readRow);
  } catch {
    // The built-in snippets answer alone.
  }
}

onExchange(() => {
  [cached, index, ready] = [[], undefined, false];
});

export const getCachedSnippets = (): readonly KnowledgeSnippet[] => cached;

/** The stored snippet whose patterns fit the question, the surest one of several. */
export function storedSnippet(question: string): KnowledgeSnippet | undefined {
  const lists = cached.map(({ patterns }) => patterns);
  const found = matchingLists(lists, question).flatMap((at) => cached[at] ?? []);
  return found.toSorted((a, b) => b.confidence - a.confidence)[0];
}

export function snippetBySimilarity(
  question: string,
): { snippet: KnowledgeSnippet; similarity: number } | undefined {
  const snippets = [...BUILTIN_SNIPPETS, ...cached];
  index ??= buildTfIdfIndex(
    snippets.map(({ category, answer }) => ({ category, answer: asRulesSay(answer) })),
  );
  const best = semanticSearch(index, asRulesSay(question));
  const snippet = best && snippets[best.at];
  return snippet && { snippet, similarity: best.similarity };
}

/** Keeps a snippet for this run and the next ones. What can't be stored is left out silently. */
export function persistKnowledgeSnippet(request: unknown): void {
  if (!db || !isRequest(request) || !isContent(request)) return;
  const { id, patterns, answer, category = 'general', confidence, solutionId } = request;
  const content: Content = { patterns, answer, category, confidence };
  const key = PREFIX + id;
  try {
    setCacheEntry(db, {
      cacheKey: key,
      solutionId,
      contentJson: JSON.stringify(content),
      priority: confidence,
      expiresAt: new Date(Date.now() + (request.ttlHours ?? 720) * HOUR_MS).toISOString(),
    });
    touchCacheEntry(db, key);
  } catch {
    return;
  }
  const snippet = toSnippet(key, content);
  const at = cached.findIndex((one) => one.id === key);
  if (at >= 0) cached[at] = snippet;
  else cached.push(snippet);
  // The next search builds it anew.
  index = undefined;
}
