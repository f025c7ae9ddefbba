import { memo, useMemo } from 'react';
import type { Components } from 'react-markdown';
import { CopyButton } from '../actions/CopyButton.tsx';
import { DrawnTree } from './DrawnTree.tsx';
import type { Block } from './names.ts';
import { PlainText } from './PlainText.tsx';
import type { MarkdownLink } from './props.ts';
import { useTree } from './use-tree.ts';
import { textOf } from './tidy.ts';

interface BlockGroupProps {
  blocks: readonly Block[];
  /** Until its turn comes, it is a plain text. */
  drawn: boolean;
  /** The text goes on behind it, in another group. */
  goesOn: boolean;
  /** Behind the last block. */
  caret: boolean;
  link: MarkdownLink;
}

/** A run of blocks. It is drawn again only when one of them has changed. */
export const BlockGroup = memo(
  function BlockGroup({ blocks, drawn, goesOn, caret, link }: BlockGroupProps) {
    const components = useMemo<Components>(() => ({ ...parts, a: link }), [link]);
    return (
      <div
        className="prose"
        // In a long text the browser leaves out what is far from view.
        style={
          goesOn
            ? { contentVisibility: 'auto', containIntrinsicBlockSize: `auto ${heightOf(blocks)}px` }
            : undefined
        }
      >
        {drawn
          ? blocks.map(({ text, names }, index) => (
              <DrawnBlock
                key={index}
                text={text}
                names={names}
                caret={caret && index === blocks.length - 1}
                components={components}
              />
            ))
          : blocks.map(({ text }) => text).join('')}
      </div>
    );
  },
  (a, b) =>
    a.drawn === b.drawn &&
    a.goesOn === b.goesOn &&
    a.caret === b.caret &&
    a.link === b.link &&
    a.blocks.length === b.blocks.length &&
    a.blocks.every(
      ({ text, names }, index) => text === b.blocks[index]?.text && names === b.blocks[index].names,
    ),
);

/** About as high as it will be: 40 characters in a line. */
const heightOf = (blocks: readonly Block[]) =>
  blocks.reduce((height, { text }) => height + 12 + 24 * Math.ceil(text.length / 40), 0);

/** The panel around the text holds the first heading, so those of the text begin a level below. */
const parts: Components = {
  h1: 'h2',
  h2: 'h3',
  h3: 'h4',
  pre: ({ node, children }) => (
    <div className="group relative">
      <pre>{children}</pre>
      <div className="absolute top-1 right-1 opacity-0 transition group-focus-within:opacity-100 group-hover:opacity-100">
        <CopyButton bare text={node ? textOf(node) : ''} />
      </div>
    </div>
  ),
};

interface BlockProps extends Block {
  caret: boolean;
  components: Components;
}

const DrawnBlock = memo(function DrawnBlock({ text, names, caret, components }: BlockProps) {
  const tree = useTree({ text, names });
  if (!tree) return <PlainText text={text} />;
  return <DrawnTree tree={tree} caret={caret} components={components} />;
});
