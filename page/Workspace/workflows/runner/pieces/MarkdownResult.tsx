import { useDeferredValue } from 'react';
import { Markdown } from '#page/ui/markdown/index.tsx';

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
      <Markdown text={text} />
    </div>
  );
}
