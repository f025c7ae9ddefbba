/*
 * Reads Markdown into a deck: title, subtitle and pages of blocks in plain text. Front matter is
 * taken off first, so that its "---" lines aren't mistaken for page breaks. `sectionsOf` then
 * parts the body, and each section becomes blocks or joins the list before it.
 */
import { plain, rowsOf } from '#bridge/markdown/plain-lines.ts';
import { sectionsOf } from '#bridge/markdown/sections.ts';
import type { DocxSection } from '#bridge/records/documents.ts';

interface ListItem {
  mark: string;
  depth: number;
  text: string;
}

export type Block =
  | { kind: 'heading'; level: number; text: string }
  | { kind: 'text'; text: string }
  | { kind: 'quote'; text: string }
  | { kind: 'list'; items: ListItem[] }
  | { kind: 'table'; rows: string[][] }
  | { kind: 'code'; lines: string[] };

interface FrontMatter {
  title: string;
  subtitle: string;
  /** What stands below it. */
  body: string;
}

export function readFrontMatter(markdown: string): FrontMatter {
  const lines = markdown.split(/\r\n?|\n/);
  const read = { title: '', subtitle: '' };
  // Only a "---" on the very first line opens front matter. If none closes it, `end` is -1, the
  // `splice` below removes nothing and the whole text stays body.
  const end =
    lines[0]?.trim() === '---' ? lines.findIndex((line, i) => i > 0 && line.trim() === '---') : -1;
  for (const line of lines.splice(0, end + 1)) {
    const [, key, value = ''] = /^(title|subtitle)\s*[:：]\s*(.*)$/.exec(line.trim()) ?? [];
    // Quotes go only as a matching pair around the value. If a key is repeated, the last one
    // counts; lines with other keys are dropped.
    if (key) read[key as keyof typeof read] = value.replace(/^(["'])(.*)\1$/, '$2');
  }
  return { ...read, body: lines.join('\n') };
}

function blockOf({ type, text = '', level = 1, table }: DocxSection): Block[] {
  const words = plain(text);
  if (type === 'heading') return [{ kind: type, level, text: words }];
  if (type === 'quote') return [{ kind: type, text: words }];
  if (type === 'code') return [{ kind: type, lines: words.split('\n') }];
  // A table section without a table yields no block at all.
  if (type === 'table') return table ? [{ kind: type, rows: rowsOf(table) }] : [];
  // A line that is bold as a whole serves as a heading.
  const isHeading = typeof text !== 'string' && text.every(({ bold }) => bold);
  // Level 4 is below the `LOWEST_TITLE` of the layout, so such a line in mid-page doesn't rename
  // the slides that follow.
  return [isHeading ? { kind: 'heading', level: 4, text: words } : { kind: 'text', text: words }];
}

function itemsOf({ type, items = [], start = 1, depth = 0 }: DocxSection): ListItem[] {
  // Numbers go on from `start`: 3 gives "3.", then "4.". Deeper lists are all indented like depth
  // 2.
  return items.map((item, at) => ({
    mark: type === 'numbered' ? `${start + at}.` : '•',
    depth: Math.min(2, depth),
    text: plain(item),
  }));
}

/** Front matter, then pages between lines of "---". Slides show plain text. */
export function readDeck(markdown: string) {
  const { title, subtitle, body } = readFrontMatter(markdown);
  const pages: Block[][] = [[]];
  for (const section of sectionsOf(body)) {
    const page = pages.at(-1)!;
    const last = page.at(-1);
    // Rules at either end or in a row leave empty pages, which are filtered out below.
    if (section.type === 'rule') pages.push([]);
    else if (!section.items) page.push(...blockOf(section));
    // A list within a list goes on in the same block.
    else if (last?.kind === 'list') last.items.push(...itemsOf(section));
    else page.push({ kind: 'list', items: itemsOf(section) });
  }
  return { title, subtitle, pages: pages.filter((page) => page.length > 0) };
}
