import { memo, use, useEffect, useMemo, useState, type ComponentType, type ReactNode } from 'react';
import ReactMarkdown, { defaultUrlTransform, type Components } from 'react-markdown';
import remarkGfm from 'remark-gfm';
import { CopyButton } from '../actions/CopyButton.tsx';
import { TextLink } from '../actions/TextLink.tsx';
import { splitBlocks } from './blocks.ts';
import { textOf, tidy } from './tidy.ts';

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

/** Unsafe addresses are emptied; the program's own ones are for the link's renderer to judge. */
const safeAddress = (url: string) => (/^kiv:/i.test(url) ? url : defaultUrlTransform(url));

const loadMath = () => (mathPlugins ??= import('./math.ts'));
let mathPlugins: Promise<typeof import('./math.ts')> | undefined;

const remarkPlugins = [remarkGfm];
const rehypePlugins = [tidy];

const Block = memo(function Block({ text, math, components }: BlockProps) {
  const more = math ? use(loadMath()) : undefined;
  return (
    <ReactMarkdown
      remarkPlugins={more ? [...remarkPlugins, ...more.remarkPlugins] : remarkPlugins}
      rehypePlugins={more ? [...rehypePlugins, ...more.rehypePlugins] : rehypePlugins}
      components={components}
      urlTransform={safeAddress}
    >
      {text}
    </ReactMarkdown>
  );
});

interface BlockProps {
  text: string;
  math: boolean;
  components: Components;
}

export default function MarkdownText({
  text,
  streaming = false,
  math = false,
  link = PlainLink,
}: MarkdownProps) {
  const shown = useOncePerFrame(text, streaming);
  const blocks = useMemo(() => splitBlocks(shown), [shown]);
  const components = useMemo<Components>(() => ({ ...parts, a: link }), [link]);
  return (
    <div className="prose" data-streaming={streaming || undefined}>
      {blocks.map((block, index) => (
        // Blocks only ever follow each other.
        // oxlint-disable-next-line react/no-array-index-key
        <Block key={index} text={block} math={math} components={components} />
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
