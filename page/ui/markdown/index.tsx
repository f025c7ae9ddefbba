import { lazy, Suspense } from 'react';
import type { MarkdownProps } from './MarkdownText.tsx';

export type { MarkdownLink, MarkdownProps } from './MarkdownText.tsx';

const MarkdownText = lazy(() => import('./MarkdownText.tsx'));

/** Answers, reports, documents. Until its code is there, the bare text stands in. */
export function Markdown(props: MarkdownProps) {
  return (
    <Suspense fallback={<div className="prose whitespace-pre-wrap">{props.text}</div>}>
      <MarkdownText {...props} />
    </Suspense>
  );
}
