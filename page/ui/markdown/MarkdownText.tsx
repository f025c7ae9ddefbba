import { useMemo } from 'react';
import { TextLink } from '../actions/TextLink.tsx';
import { BlockGroup } from './BlockGroup.tsx';
import { splitBlocks } from './blocks.ts';
import { isTooCostly } from './cost.ts';
import { resolveNames } from './names.ts';
import { PlainText } from './PlainText.tsx';
import type { MarkdownLink, MarkdownProps } from './props.ts';

const PlainLink: MarkdownLink = ({ href, children }) =>
  href ? <TextLink href={href}>{children}</TextLink> : children;

/** Enough blocks for a screen or two; what stands in a finished group costs nothing more. */
const GROUP = 32;

export default function MarkdownText({ text, streaming = false, link = PlainLink }: MarkdownProps) {
  const answer = useMemo(() => {
    if (isTooCostly(text)) return undefined;
    const { blocks, notes } = resolveNames(splitBlocks(text));
    const groups = Array.from({ length: Math.ceil(blocks.length / GROUP) }, (_, index) =>
      blocks.slice(index * GROUP, (index + 1) * GROUP),
    );
    return { groups, notes };
  }, [text]);
  if (!answer) return <PlainText text={text} />;
  return (
    <div className="space-y-3">
      {answer.groups.map((blocks, index) => (
        <BlockGroup
          // Blocks only ever follow each other.
          key={index}
          blocks={blocks}
          goesOn={index < answer.groups.length - 1}
          caret={streaming && index === answer.groups.length - 1}
          link={link}
        />
      ))}
      {answer.notes && (
        <section aria-label="脚注" className="notes">
          <BlockGroup blocks={[answer.notes]} goesOn={false} caret={false} link={link} />
        </section>
      )}
    </div>
  );
}
