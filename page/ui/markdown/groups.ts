import type { Block } from './names.ts';

/** Enough for a screen or two; what stands in a finished group costs nothing more. */
const MOST_BLOCKS = 32;
const MOST_CHARACTERS = 6000;

/** Runs of blocks. They stay the same while the text grows at its end. */
export function groupBlocks(blocks: readonly Block[]): Block[][] {
  const groups: Block[][] = [];
  let size = Infinity;
  for (const block of blocks) {
    if (size > MOST_CHARACTERS || groups.at(-1)!.length === MOST_BLOCKS) {
      groups.push([]);
      size = 0;
    }
    groups.at(-1)!.push(block);
    size += block.text.length;
  }
  return groups;
}
