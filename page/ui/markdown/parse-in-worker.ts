import { within } from '#bridge/markdown/clock.ts';
import type { Tree } from '#bridge/markdown/tree.ts';
import type { Block } from './names.ts';
import { parseBlock } from './parse-block.ts';

/** No answer worth reading takes longer. */
const LIMIT_MS = 3000;

/** Where there are no threads, the window has to wait. */
const WAIT_MS = 500;

interface Request {
  block: Block;
  answer: (tree: Tree | undefined) => void;
}

const waiting: Request[] = [];
let current: Request | undefined;
let thread: Worker | undefined;

/** The last results, for answers that are scrolled back into view. */
const KEPT = 20;
const results = new Map<string, Tree | undefined>();

const keyOf = ({ names, text }: Block): string => names + text;

export const wasParsed = (block: Block): boolean => results.has(keyOf(block));
export const resultOf = (block: Block): Tree | undefined => results.get(keyOf(block));

function next(): void {
  current = waiting.shift();
  if (!current) return;
  const { block, answer } = current;
  const over = new AbortController();
  const settle = (tree: Tree | undefined): void => {
    clearTimeout(timer);
    over.abort();
    results.set(keyOf(block), tree);
    if (results.size > KEPT) results.delete(results.keys().next().value!);
    answer(tree);
    next();
  };
  const giveUp = (): void => {
    thread?.terminate();
    thread = undefined;
    settle(undefined);
  };
  const timer = setTimeout(giveUp, LIMIT_MS);
  thread ??= new Worker(new URL('./parse.worker.ts', import.meta.url), { type: 'module' });
  const { signal } = over;
  thread.addEventListener('message', ({ data }) => settle(data as Tree | undefined), { signal });
  thread.addEventListener('error', giveUp, { signal });
  // oxlint-disable-next-line unicorn/require-post-message-target-origin -- only windows have one
  thread.postMessage(block);
}

/**
 * Reads a block in a thread of its own, one after the other. Returns what takes it back; once it has begun, it is
 * answered all the same, as a growing text would else never be.
 */
export function parseInWorker(block: Block, answer: Request['answer']): () => void {
  if (!('Worker' in globalThis)) {
    answer(within(WAIT_MS, () => parseBlock(block)));
    return () => undefined;
  }
  const request = { block, answer };
  waiting.push(request);
  if (!current) next();
  return () => {
    const at = waiting.indexOf(request);
    if (at >= 0) waiting.splice(at, 1);
  };
}
