import { startTransition, useEffect, useMemo, useState } from 'react';
import { TextLink } from '../actions/TextLink.tsx';
import { BlockGroup } from './BlockGroup.tsx';
import { splitBlocks } from './blocks.ts';
import { groupBlocks } from './groups.ts';
import { resolveNames } from './names.ts';
import { PlainText } from './PlainText.tsx';
import type { MarkdownLink, MarkdownProps } from './props.ts';

const PlainLink: MarkdownLink = ({ href, children }) =>
  href ? <TextLink href={href}>{children}</TextLink> : children;

/** Groups drawn at first, and with each further step. */
const AT_ONCE = 2;

/** Nobody reads on beyond hundreds of pages: the rest stays plain. */
const MOST_CHARACTERS = 300_000;

export default function MarkdownText({ text, streaming = false, link = PlainLink }: MarkdownProps) {
  const { groups, rest, notes } = useMemo(() => {
    const end = text.length > MOST_CHARACTERS ? text.indexOf('\n', MOST_CHARACTERS) : -1;
    const answer = resolveNames(splitBlocks(end < 0 ? text : text.slice(0, end)));
    return {
      groups: groupBlocks(answer.blocks),
      rest: end < 0 ? '' : text.slice(end + 1),
      notes: answer.notes && [{ text: answer.notes, names: '' }],
    };
  }, [text]);
  const [drawn, setDrawn] = useState(AT_ONCE);
  useEffect(() => {
    if (drawn < groups.length) startTransition(() => setDrawn(drawn + AT_ONCE));
  }, [drawn, groups.length]);
  return (
    <div className="space-y-3">
      {groups.map((blocks, index) => (
        <BlockGroup
          // Blocks only ever follow each other.
          key={index}
          blocks={blocks}
          // The one after those that are drawn may have just begun to grow.
          drawn={index <= drawn}
          goesOn={index < groups.length - 1}
          caret={streaming && index === groups.length - 1}
          link={link}
        />
      ))}
      {rest && <PlainText text={rest} />}
      {notes && (
        <section aria-label="脚注" className="notes">
          <BlockGroup blocks={notes} drawn goesOn={false} caret={false} link={link} />
        </section>
      )}
    </div>
  );
}
