const FENCE = /^ {0,3}(`{3,}|~{3,})/;
const DEFINITION = /^ {0,3}(\[[^\]]+\]):/;
const LIST_ITEM = /^\s*([-*+]|\d+[.)])(\s|$)/;

/** Longer lists are parted between their items, so that a growing one stays cheap to read again. */
const LONG_LIST = 4000;

interface Parted {
  blocks: string[];
  /** Lines that explain a name used elsewhere in the text. */
  definitions: Map<string, string>;
}

/** The text of the last call, nearly always the one that grows. */
let last: { text: string; blocks: string[] } = { text: '', blocks: [] };

/**
 * Parts Markdown into pieces that read the same alone as together. While a text grows, all but the last
 * stay equal, so only the last has to be parsed again.
 */
export function splitBlocks(text: string): string[] {
  // A line that is still being written may yet join the last two blocks; those before are settled.
  const settled = text.startsWith(last.text) ? last.blocks.slice(0, -2) : [];
  const from = settled.reduce((sum, { length }) => sum + length, 0);
  const { blocks, definitions } = part(text.slice(from));
  const all = [...settled, ...blocks];
  last = definitions.size === 0 ? { text, blocks: all } : { text: '', blocks: [] };
  return definitions.size === 0 ? all : all.map((block) => explain(block, definitions));
}

function part(text: string): Parted {
  const blocks: string[] = [];
  const definitions = new Map<string, string>();
  let start = 0;
  let at = 0;
  let fence = '';
  let afterBlank = false;
  let list = false;

  for (const line of text.split('\n')) {
    const trimmed = line.trim();
    if (fence) {
      if (closes(fence, trimmed)) fence = '';
    } else {
      const item = LIST_ITEM.test(line);
      const indented = /^\s/.test(line);
      const begins = trimmed !== '' && afterBlank && !(list && (item || indented));
      if (at > start && (begins || (list && item && !indented && at - start > LONG_LIST))) {
        blocks.push(text.slice(start, at));
        start = at;
        list = false;
      }
      list ||= item;
      fence = FENCE.exec(line)?.[1] ?? '';
      const name = DEFINITION.exec(line)?.[1];
      // The first explanation of a name counts.
      if (name && !definitions.has(name)) definitions.set(name, line);
    }
    afterBlank = trimmed === '';
    at += line.length + 1;
  }
  if (start < text.length) blocks.push(text.slice(start));
  return { blocks, definitions };
}

/** A fence ends with at least as many of its signs and nothing behind them. */
const closes = (fence: string, line: string) =>
  line.startsWith(fence) && line === fence.charAt(0).repeat(line.length);

/** Links and footnotes may be explained anywhere in the text: each block gets the lines it refers to. */
function explain(block: string, definitions: Map<string, string>): string {
  const lines = [...definitions].filter(([name]) => block.includes(name)).map(([, line]) => line);
  return lines.length > 0 ? `${block}\n\n${lines.join('\n')}` : block;
}
