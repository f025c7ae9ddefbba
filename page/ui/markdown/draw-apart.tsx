import { startTransition, useEffect } from 'react';
import { createRoot } from 'react-dom/client';
import type { Components } from 'react-markdown';
import type { Tree } from '#bridge/markdown/tree.ts';
import { clean } from '../copying/clean.ts';
import { splitBlocks } from './blocks.ts';
import { DrawnTree } from './DrawnTree.tsx';
import { resolveNames, type Block } from './names.ts';
import { PlainText } from './PlainText.tsx';
import { treeOf } from './use-tree.ts';

/** Elsewhere, the program's own addresses lead nowhere. */
const components: Components = {
  a: ({ href = '', children }) =>
    /^(https?|mailto):/i.test(href) ? <a href={href}>{children}</a> : children,
};

interface WholeProps {
  parts: { text: string; tree: Tree | undefined }[];
  onDrawn: () => void;
}

function Whole({ parts, onDrawn }: WholeProps) {
  useEffect(onDrawn, [onDrawn]);
  return parts.map(({ text, tree }, index) =>
    tree ? (
      <DrawnTree key={index} tree={tree} components={components} />
    ) : (
      <PlainText key={index} text={text} />
    ),
  );
}

/** A whole answer as it is drawn, but for letters and paper: nothing of the program's looks and controls. */
export async function drawApart(text: string): Promise<HTMLElement> {
  const { blocks, notes } = resolveNames(splitBlocks(text));
  const all: Block[] = notes ? [...blocks, { text: `---\n\n${notes}`, names: '' }] : blocks;
  const parts: WholeProps['parts'] = [];
  for (const block of all) parts.push({ text: block.text, tree: await treeOf(block) });

  const place = document.createElement('div');
  place.className = 'prose';
  // In the page, as its style sheet tells which blanks count.
  place.hidden = true;
  document.body.append(place);
  const root = createRoot(place);
  await new Promise<void>((drawn) =>
    startTransition(() => root.render(<Whole parts={parts} onDrawn={drawn} />)),
  );
  const copy = document.createElement('div');
  for (const node of place.childNodes) copy.append(...clean(node));
  root.unmount();
  place.remove();
  return copy;
}
