import { DEFINITION } from '#bridge/markdown/part-blocks.ts';

const FENCE = /^ {0,3}(`{3,}|~{3,})/;
const LIST_ITEM = /^\s*([-*+]|\d+[.)])(\s|$)/;

/** Longer lists are parted between their items, so that a growing one stays cheap to read again. */
const LONG_LIST = 2000;

/** A name that may be used anywhere in the text: the address of links, or a footnote. */
export interface Definition {
  name: string;
  /** Its line, and where that stands. */
  line: string;
  block: number;
}

export interface Parts {
  blocks: string[];
  definitions: Definition[];
}

/** The text of the last call, nearly always the one that grows. */
let last: Parts & { text: string } = { text: '', blocks: [], definitions: [] };

/**
 * Parts Markdown into pieces that read the same alone as together, but for what they call by name. While a text grows,
 * all but the last stay equal, so only the last has to be parsed again.
 */
export function splitBlocks(text: string): Parts {
  // A line that is still being written may yet join the last two blocks; those before are settled.
  const settled = text.startsWith(last.text) ? last.blocks.slice(0, -2) : [];
  const known = last.definitions.filter(({ block }) => block < settled.length);
  const from = settled.reduce((sum, { length }) => sum + length, 0);
  const { blocks, definitions } = part(text.slice(from), settled.length);
  last = { text, blocks: [...settled, ...blocks], definitions: [...known, ...definitions] };
  return last;
}

function part(text: string, before: number): Parts {
  const blocks: string[] = [];
  const definitions: Definition[] = [];
  let start = 0;
  let at = 0;
  let fence = '';
  let afterBlank = false;
  let list = false;

  for (const line of text.split('\n')) {
    const trimmed = line.trim();
    if (!fence) {
      const item = LIST_ITEM.test(line);
      const indented = /^\s/.test(line);
      const begins = trimmed !== '' && afterBlank && !(list && (item || indented));
      if (at > start && (begins || (list && item && !indented && at - start > LONG_LIST))) {
        blocks.push(text.slice(start, at));
        start = at;
        list = false;
      }
      list ||= item;
      const name = DEFINITION.exec(line)?.[1];
      if (name) definitions.push({ name, line, block: before + blocks.length });
    }
    fence = fenceAfter(fence, line);
    afterBlank = trimmed === '';
    at += line.length + 1;
  }
  if (start < text.length) blocks.push(text.slice(start));
  return { blocks, definitions };
}

/** A fence ends with at least as many of its signs and nothing behind them. */
const closes = (fence: string, line: string) =>
  line.startsWith(fence) && line === fence.charAt(0).repeat(line.length);

/** The signs of the code block that is open after the line; `fence` was before it. */
const fenceAfter = (fence: string, line: string): string =>
  fence ? (closes(fence, line.trim()) ? '' : fence) : (FENCE.exec(line)?.[1] ?? '');

/** What ends the code block in which the text breaks off; empty where it doesn't. */
export const openFence = (text: string): string => text.split('\n').reduce(fenceAfter, '');
