import { lazy, Suspense, useState, type ComponentType } from 'react';
import { RenderBoundary } from '../states/RenderBoundary.tsx';
import type { MarkdownProps } from './props.ts';
import { PlainText } from './PlainText.tsx';

export type { MarkdownLink } from './props.ts';

let loaded: ComponentType<MarkdownProps> | undefined;

async function load() {
  const unit = await import('./MarkdownText.tsx');
  loaded = unit.default;
  return unit;
}

/** Fetches the code ahead of the first text, which is then drawn at once. */
export const preloadMarkdown = (): void => void load().catch(() => undefined);

const MarkdownText = lazy(load);

/** Answers, reports, documents. The plain text stands in until the code is there, and where drawing fails. */
export function Markdown(props: MarkdownProps) {
  // A lazy unit always shows its stand-in first, even when its code has long been there.
  const [Text] = useState(() => loaded ?? MarkdownText);
  const plain = <PlainText text={props.text} />;
  return (
    <RenderBoundary data={props.text} fallback={plain}>
      <Suspense fallback={plain}>
        <Text {...props} />
      </Suspense>
    </RenderBoundary>
  );
}
