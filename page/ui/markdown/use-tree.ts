import { useEffect, useMemo, useState } from 'react';
import { within } from '#bridge/markdown/clock.ts';
import type { Tree } from '#bridge/markdown/tree.ts';
import { parseInWorker, resultOf, wasParsed } from './parse-in-worker.ts';
import type { Block } from './names.ts';
import { parseBlock } from './parse-block.ts';

/** Longer blocks, mostly tables, are read beside the window from the start. */
const LONG = 4000;

/** So long a block may hold the window, and so long all of them together. */
const BLOCK_MS = 50;
const TOGETHER_MS = 250;

let spent = 0;
let lastAt = 0;

function parseNow(block: Block): Tree | undefined {
  if (wasParsed(block)) return resultOf(block);
  const began = performance.now();
  // Half of the time belongs to everything else.
  spent = Math.max(0, spent - (began - lastAt) / 2);
  if (block.text.length > LONG || spent > TOGETHER_MS) return undefined;
  const tree = within(BLOCK_MS, () => parseBlock(block));
  lastAt = performance.now();
  spent += lastAt - began;
  return tree;
}

/** The same outside of a drawing. */
export const treeOf = (block: Block): Promise<Tree | undefined> =>
  new Promise((settle) => {
    const tree = parseNow(block);
    if (tree) settle(tree);
    else parseInWorker(block, settle);
  });

/**
 * The tree of a block. What takes long is read beside the window: until it is there, the tree of the text that this one
 * grew from has to do, or undefined, as for a text that can't be drawn at all.
 */
export function useTree({ text, names }: Block): Tree | undefined {
  const [last, setLast] = useState<{ text: string; tree: Tree | undefined }>();
  const before = last && text.startsWith(last.text) ? last : undefined;
  const hopeless = before !== undefined && !before.tree;
  const now = useMemo(
    () => (hopeless ? undefined : parseNow({ text, names })),
    [hopeless, text, names],
  );
  if (now && now !== last?.tree) setLast({ text, tree: now });
  useEffect(
    () =>
      now || hopeless
        ? undefined
        : parseInWorker({ text, names }, (tree) => setLast({ text, tree })),
    [now, hopeless, text, names],
  );
  return now ?? before?.tree;
}
