import { lazy, Suspense, useState, type ComponentType } from 'react';
import type { MarkdownProps } from './MarkdownText.tsx';

export type { MarkdownLink, MarkdownProps } from './MarkdownText.tsx';

let loaded: ComponentType<MarkdownProps> | undefined;

async function load() {
  const unit = await import('./MarkdownText.tsx');
  loaded = unit.default;
  return unit;
}

/** Fetches the code ahead of the first text, which is then drawn at once. */
export const preloadMarkdown = (): void => void load().catch(() => undefined);

const MarkdownText = lazy(load);

/** Answers, reports, documents. Until its code is there, the bare text stands in. */
export function Markdown(props: MarkdownProps) {
  // A lazy unit always shows its stand-in first, even when its code has long been there.
  const [Text] = useState(() => loaded ?? MarkdownText);
  return (
    <Suspense fallback={<div className="prose whitespace-pre-wrap">{props.text}</div>}>
      <Text {...props} />
    </Suspense>
  );
}
