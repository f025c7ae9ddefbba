import { partBlocks } from '#bridge/markdown/part-blocks.ts';
import { plainText } from '#bridge/markdown/runs.ts';
import { parseAnswer } from '#bridge/markdown/syntax.ts';
import type { Tree } from '#bridge/markdown/tree.ts';
import type { Block } from './names.ts';

type Node = Tree['children'][number];
type Parent = { children: Node[] };

/** More than this would hold the window while it is drawn. */
const MOST_NODES = 12_000;
const DEEPEST = 60;

/** So many characters take as long as a node. */
const CHARACTERS = 25;

/** Some bring a control along, which costs as much as so many others. */
const WEIGHTS: Partial<Record<Node['type'], number>> = { code: 20, link: 5 };

/** A block as it is drawn; undefined where no reader could use the drawing, or the text has no end of marks. */
export function parseBlock({ text, names }: Block): Tree | undefined {
  try {
    const tree = parseAnswer(
      names ? `${names}\n${partBlocks(text.trimStart())}` : partBlocks(text),
    );
    const numbers = new Map<string, string>();
    for (const node of tree.children) {
      // The number of a footnote stands before what the text itself may say of it.
      if (node.type === 'footnoteDefinition' && !numbers.has(node.identifier)) {
        numbers.set(node.identifier, node.children.map(plainText).join(''));
      }
    }
    // Only a table with next to nothing in its rows has more parts than signs.
    const most = Math.min(MOST_NODES, 500 + 2 * text.length);
    return settle(tree, numbers) <= most ? tree : undefined;
  } catch {
    // Out of time, or nested beyond what the parser can hold.
    return undefined;
  }
}

/** Puts the numbers of footnotes in their places, and counts what there is to draw. */
function settle(parent: Parent, numbers: Map<string, string>, depth = 0): number {
  if (depth > DEEPEST) return Infinity;
  let nodes = parent.children.length;
  for (const [index, child] of parent.children.entries()) {
    nodes += WEIGHTS[child.type] ?? 0;
    if ('value' in child) nodes += child.value.length / CHARACTERS;
    // Ids in the program's own addresses stay as they are written, Chinese ones too.
    if (child.type === 'link' && child.url.startsWith('kiv://')) {
      child.data = { hProperties: { href: child.url } };
    }
    // A page drops plain blanks behind a line break.
    if (child.type === 'text' && parent.children[index - 1]?.type === 'break') {
      child.value = child.value.replace(/^ +/, ({ length }) => '\u{A0}'.repeat(length));
    }
    if (child.type === 'footnoteReference') {
      // In brackets, as copied text has no raised letters: "50,000" with note 1 would read 50,0001.
      const value = `[${numbers.get(child.identifier) ?? ''}]`;
      parent.children[index] = { type: 'text', value, data: { hName: 'sup' } };
    } else if ('children' in child) {
      nodes += settle(child, numbers, depth + 1);
      // Short rows are filled up.
      if (child.type === 'table') nodes += child.children.length * (child.align?.length ?? 0);
    }
  }
  return nodes;
}
