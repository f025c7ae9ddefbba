import { useEffect, useMemo, useState, type ComponentType, type ReactNode } from 'react';
import { TextLink } from '../actions/TextLink.tsx';
import { BlockGroup } from './BlockGroup.tsx';
import { splitBlocks } from './blocks.ts';

export type MarkdownLink = ComponentType<{ href?: string | undefined; children?: ReactNode }>;

export interface MarkdownProps {
  text: string;
  /** The text is still being written: a caret follows its last word. */
  streaming?: boolean;
  /** Typesets what stands between $$ and $$. */
  math?: boolean;
  /** Draws the links, for texts with addresses of their own such as kiv://tab/tools. */
  link?: MarkdownLink;
}

const PlainLink: MarkdownLink = ({ href, children }) =>
  href ? <TextLink href={href}>{children}</TextLink> : children;

/** Enough blocks for a screen or two; what stands in a finished group costs nothing more. */
const GROUP = 32;

export default function MarkdownText({
  text,
  streaming = false,
  math = false,
  link = PlainLink,
}: MarkdownProps) {
  const shown = useOncePerFrame(text, streaming);
  const groups = useMemo(() => {
    const blocks = splitBlocks(shown);
    return Array.from({ length: Math.ceil(blocks.length / GROUP) }, (_, index) =>
      blocks.slice(index * GROUP, (index + 1) * GROUP),
    );
  }, [shown]);
  return (
    <div className="space-y-3">
      {groups.map((blocks, index) => (
        <BlockGroup
          // Blocks only ever follow each other.
          // oxlint-disable-next-line react/no-array-index-key
          key={index}
          blocks={blocks}
          goesOn={index < groups.length - 1}
          caret={streaming && index === groups.length - 1}
          math={math}
          link={link}
        />
      ))}
    </div>
  );
}

/** Chunks come faster than the screen can show them: while a text grows, it is drawn once per frame. */
function useOncePerFrame(text: string, growing: boolean): string {
  const [shown, setShown] = useState(text);
  useEffect(() => {
    if (!growing) return undefined;
    const frame = requestAnimationFrame(() => setShown(text));
    return () => cancelAnimationFrame(frame);
  }, [text, growing]);
  return growing ? shown : text;
}
