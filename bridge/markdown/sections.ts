import type { DocxSection, RichText } from '../records/documents.ts';
import { numberOf } from './kept.ts';
import { partBlocks, shownDefinitions } from './part-blocks.ts';
import { plainText, richText, type Named } from './runs.ts';
import { parseAnswer } from './syntax.ts';
import type { Tree } from './tree.ts';

type Node = Tree['children'][number];
type Of<Type extends Node['type']> = Extract<Node, { type: Type }>;

const LOWEST_HEADING = 3;

/** Where in a text a block stands. */
interface Place {
  named: Named;
  /** The level of the heading above all of it, and by how much its own headings give way to that. */
  above: number;
  lowered: number;
  /** In how many lists. */
  depth: number;
  quoted: boolean;
}

const textOf = ({ children }: { children: Node[] }, { named }: Place): RichText =>
  richText(children, named);
const depthOf = ({ depth }: Place) => depth > 0 && { depth };

function itemText({ checked, children: [first] }: Of<'listItem'>, place: Place): RichText {
  const text = first?.type === 'paragraph' ? textOf(first, place) : '';
  if (typeof checked !== 'boolean') return text;
  const box = checked ? '☑ ' : '☐ ';
  return typeof text === 'string' ? box + text : [{ text: box }, ...text];
}

/** What an item holds besides its first words comes between two stretches of the list. */
function listSections({ ordered, start, children }: Of<'list'>, place: Place): DocxSection[] {
  const sections: DocxSection[] = [];
  let items: RichText[] | undefined;
  let next = start ?? 1;
  for (const item of children) {
    const number = numberOf(item) ?? next;
    if (!items || number !== next) {
      items = [];
      const type = ordered ? 'numbered' : 'bullets';
      sections.push({
        type,
        items,
        ...(ordered && number > 1 && { start: number }),
        ...depthOf(place),
      });
    }
    items.push(itemText(item, place));
    next = number + 1;
    const below = item.children.slice(item.children[0]?.type === 'paragraph' ? 1 : 0);
    if (below.length === 0) continue;
    sections.push(...sectionsIn(below, { ...place, depth: place.depth + 1 }));
    items = undefined;
  }
  return sections;
}

const READERS: { [Type in Node['type']]?: (node: Of<Type>, place: Place) => DocxSection[] } = {
  heading: (node, place) => [
    {
      type: 'heading',
      level: Math.min(node.depth + place.lowered, LOWEST_HEADING),
      text: textOf(node, place),
    },
  ],
  paragraph: (node, place) => [
    { type: place.quoted ? 'quote' : 'paragraph', text: textOf(node, place), ...depthOf(place) },
  ],
  list: listSections,
  blockquote: (node, place) => sectionsIn(node.children, { ...place, quoted: true }),
  table: (node, place) => {
    const [headers = [], ...rows] = node.children.map((row) =>
      row.children.map((cell) => textOf(cell, place)),
    );
    return [{ type: 'table', table: { headers, rows, aligns: node.align ?? [] } }];
  },
  // Some answers come wrapped into a block as a whole.
  code: (node, place) =>
    /^(markdown|md)$/i.test(node.lang ?? '')
      ? sectionsOf(node.value, place.above)
      : [{ type: 'code', text: node.value, ...depthOf(place) }],
  thematicBreak: () => [{ type: 'rule' }],
};

const sectionsIn = (nodes: Node[], place: Place): DocxSection[] =>
  nodes.flatMap((node) => {
    const read = READERS[node.type] as ((given: Node, at: Place) => DocxSection[]) | undefined;
    return read?.(node, place) ?? [];
  });

function namesIn(nodes: Node[]): Named {
  const named: Named = { addresses: new Map(), notes: new Map() };
  for (const node of nodes) {
    if (node.type === 'definition') named.addresses.set(node.identifier, node.url);
    if (node.type === 'footnoteDefinition') {
      named.notes.set(node.identifier, node.children.map(plainText).join('\n'));
    }
  }
  return named;
}

const callsIn = (node: Node): string[] => {
  if (node.type === 'footnoteReference') return [node.identifier];
  return 'children' in node ? node.children.flatMap(callsIn) : [];
};

/** Notes that the text never calls have no place in it, and so stand behind it. */
function uncalledNotes(nodes: Node[], { notes }: Named): DocxSection[] {
  if (notes.size === 0) return [];
  const called = new Set(
    nodes.flatMap((node) => (node.type === 'footnoteDefinition' ? [] : callsIn(node))),
  );
  return Array.from(notes).flatMap(([name, text]) =>
    called.has(name) ? [] : { type: 'paragraph', text: `注：${text}` },
  );
}

/**
 * An answer as the sections of a document. Answers begin with whatever level of heading they like; below a heading of
 * the level `above` they begin with the next one.
 */
export function sectionsOf(markdown: string, above = 0): DocxSection[] {
  const names = shownDefinitions(markdown).join('\n');
  const { children } = parseAnswer(`${names}\n\n${partBlocks(markdown)}`);
  const levels = children.flatMap((node) => (node.type === 'heading' ? node.depth : []));
  const lowered = above > 0 ? above + 1 - Math.min(...levels) : 0;
  const named = namesIn(children);
  return [
    ...sectionsIn(children, { named, above, lowered, depth: 0, quoted: false }),
    ...uncalledNotes(children, named),
  ];
}
