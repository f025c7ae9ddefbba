import type { Block } from './names.ts';
import { parseBlock } from './parse-block.ts';

// A thread of its own: here a text may take its time.

const thread = globalThis as unknown as Worker;

thread.addEventListener('message', ({ data }: MessageEvent<Block>) => {
  // oxlint-disable-next-line unicorn/require-post-message-target-origin -- only windows have one
  thread.postMessage(parseBlock(data));
});
