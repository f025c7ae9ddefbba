/*
 * Flattens inline Markdown nodes into runs of text with their look, link and note. `richText`
 * sends the nodes through `runsOf`, which hands the look of outer nodes down to the leaves, and
 * then joins neighbours that look alike. `withoutMarks` parses a plain string and takes the same
 * way.
 */
import type { RichText, TextRun } from '../records/documents.ts';
import { parseLine } from './syntax.ts';
import type { Tree } from './tree.ts';

type Node = Tree['children'][number];
type Look = Omit<TextRun, 'text'>;

/** What the end of a text says about names used in it: the addresses of links, the words of notes. */
export interface Named {
  addresses: Map<string, string>;
  notes: Map<string, string>;
}

export function plainText(node: Node | Tree): string {
  if (node.type === 'break') return '\n';
  if ('value' in node) return node.value;
  if ('alt' in node) return node.alt ?? '';
  return 'children' in node ? node.children.map(plainText).join('') : '';
}

const LOOKS: Partial<Record<Node['type'], Look>> = {
  strong: { bold: true },
  emphasis: { italic: true },
  delete: { strike: true },
  inlineCode: { code: true },
};

function addressOf(node: Node, { addresses }: Named): string | undefined {
  if (node.type === 'link' || node.type === 'image') return node.url;
  return node.type === 'linkReference' ? addresses.get(node.identifier) : undefined;
}

function runsOf(node: Node, outer: Look, named: Named): TextRun[] {
  const link = addressOf(node, named) ?? outer.link;
  // An inner look adds to the outer one: a link within bold gives { bold: true, link }.
  const look = { ...outer, ...LOOKS[node.type], ...(link && { link }) };
  if ('children' in node) return node.children.flatMap((child) => runsOf(child, look, named));
  const note = node.type === 'footnoteReference' && named.notes.get(node.identifier);
  return [{ ...look, text: plainText(node), ...(note && { note }) }];
}

const sameLook = ({ text: _a, ...a }: TextRun, { text: _b, ...b }: TextRun): boolean =>
  JSON.stringify(a) === JSON.stringify(b);

/** A string where all of it looks alike. */
export function richText(nodes: Node[], named: Named): RichText {
  const runs: TextRun[] = [];
  for (const run of nodes.flatMap((node) => runsOf(node, {}, named))) {
    const last = runs.at(-1);
    // A note hangs on the run before it, which then no longer looks like the text that follows:
    // "条[^a]规定" gives "条" with the note, then "规定". A second note in a row gets a run with empty
    // text.
    if (run.note && last && !last.note) last.note = run.note;
    else if (last && sameLook(last, run)) last.text += run.text;
    else if (run.text || run.note) runs.push(run);
  }
  // No runs at all count as plain too and give ''.
  const plain = runs.every((run) => sameLook(run, { text: '' }));
  return plain ? runs.map(({ text }) => text).join('') : runs;
}

/** A text that came as plain may still carry marks of emphasis: "**甲方：**华信公司". */
export function withoutMarks(text: string): RichText {
  if (text.split('**').length < 3) return text;
  // Each line is parsed alone; an empty one has no node, so only its break remains.
  const lines = text.split('\n').map((line) => parseLine(line).children[0]);
  const nodes = lines.flatMap((line, at): Node[] => [
    ...(at > 0 ? [{ type: 'break' } as const] : []),
    ...(line && 'children' in line ? line.children : []),
  ]);
  return richText(nodes, { addresses: new Map(), notes: new Map() });
}
