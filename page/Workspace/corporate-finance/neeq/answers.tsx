/*
 * Lays out the parts that the services' answers have in common: a block of text, a list of
 * standards and a list of issues. They take what they show as props and keep no state.
 */
import type { ReactNode } from 'react';
import { Card } from '#page/ui/layout/Card.tsx';
import { Section } from '#page/ui/layout/Section.tsx';
import { PlainText } from '#page/ui/markdown/PlainText.tsx';

export function TextBlock({ title, text }: { title?: string; text: string }) {
  const block = (
    <Card>
      <PlainText text={text} />
    </Card>
  );
  return title ? <Section title={title}>{block}</Section> : block;
}

/** Holds one `Condition` for each standard. */
export const Standards = ({ title, children }: { title: string; children: ReactNode }) => (
  <Section title={title}>
    <Card flush>
      <ul className="divide-y divide-line *:px-4 *:py-2">{children}</ul>
    </Card>
  </Section>
);

/**
 * Keyed by position, since two issues may have the same text.
 */
export const Issues = ({ issues }: { issues: string[] }) => (
  <ul>
    {issues.map((issue, index) => (
      <li key={index}>• {issue}</li>
    ))}
  </ul>
);
