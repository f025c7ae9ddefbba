import { partBlocks } from '#bridge/markdown/part-blocks.ts';
import { plainText } from '#bridge/markdown/runs.ts';
import { parseAnswer } from '#bridge/markdown/syntax.ts';
import type { Tree } from '#bridge/markdown/tree.ts';

type Node = Tree['children'][number];

/** A block as it is drawn. Its footnotes are the numbers that they go by. */
export function readBlock(text: string): Tree {
  const tree = parseAnswer(partBlocks(text));
  const numbers = new Map<string, string>();
  for (const node of tree.children) {
    if (node.type === 'footnoteDefinition' && !numbers.has(node.identifier)) {
      numbers.set(node.identifier, node.children.map(plainText).join(''));
    }
  }
  if (numbers.size > 0) numberNotes(tree, numbers);
  return tree;
}

function numberNotes(parent: { children: Node[] }, numbers: Map<string, string>): void {
  for (const [index, child] of parent.children.entries()) {
    if (child.type === 'footnoteReference') {
      const value = numbers.get(child.identifier) ?? '';
      parent.children[index] = { type: 'text', value, data: { hName: 'sup' } };
    } else if ('children' in child) numberNotes(child, numbers);
  }
}
