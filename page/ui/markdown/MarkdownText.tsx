import { useMemo } from 'react';
import { TextLink } from '../actions/TextLink.tsx';
import { BlockGroup } from './BlockGroup.tsx';
import { splitBlocks } from './blocks.ts';
import { isTooCostly } from './cost.ts';
import { PlainText } from './PlainText.tsx';
import type { MarkdownLink, MarkdownProps } from './props.ts';

const PlainLink: MarkdownLink = ({ href, children }) =>
  href ? <TextLink href={href}>{children}</TextLink> : children;

/** Enough blocks for a screen or two; what stands in a finished group costs nothing more. */
const GROUP = 32;

export default function MarkdownText({ text, streaming = false, link = PlainLink }: MarkdownProps) {
  const groups = useMemo(() => {
    if (isTooCostly(text)) return undefined;
    const blocks = splitBlocks(text);
    return Array.from({ length: Math.ceil(blocks.length / GROUP) }, (_, index) =>
      blocks.slice(index * GROUP, (index + 1) * GROUP),
    );
  }, [text]);
  if (!groups) return <PlainText text={text} />;
  return (
    <div className="space-y-3">
      {groups.map((blocks, index) => (
        <BlockGroup
          // Blocks only ever follow each other.
          key={index}
          blocks={blocks}
          goesOn={index < groups.length - 1}
          caret={streaming && index === groups.length - 1}
          link={link}
        />
      ))}
    </div>
  );
}
