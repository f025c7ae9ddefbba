import { useDeferredValue } from 'react';
import { TextLink } from '#page/ui/actions/TextLink.tsx';
import { Markdown, type MarkdownLink } from '#page/ui/markdown/index.tsx';

/** What an expert wrote may lead to the web or to a mail, and nowhere else. */
const OutsideLink: MarkdownLink = ({ href = '', children }) =>
  /^(https?|mailto):/i.test(href) ? <TextLink href={href}>{children}</TextLink> : children;

interface MarkdownResultProps {
  content: string;
  label: string;
  /** The class that says from which height on it scrolls. */
  height: string;
}

export function MarkdownResult({ content, label, height }: MarkdownResultProps) {
  // A report comes all at once. Deferred, it is worked through between frames.
  const text = useDeferredValue(content, '');
  return (
    <div role="region" aria-label={label} className={`overflow-y-auto ${height}`}>
      <Markdown text={text} link={OutsideLink} />
    </div>
  );
}
