import type { ReactNode } from 'react';
import { isRecord } from '#page/service/requests/schema.ts';
import { Badge } from '#page/ui/data/Badge.tsx';
import { toneText, type Tone } from '#page/ui/look/tone.ts';
import { displayField, displayList, displayValue } from '../client/display.ts';
import { asList } from '../client/values.ts';

function evidenceText(evidence: unknown): string {
  if (!isRecord(evidence)) return displayValue(evidence, '');
  const parts = [['name', 'type'], ['detail', 'pattern', 'updated', 'count'], ['url']].map((keys) =>
    displayField(evidence, keys, ''),
  );
  return [...parts, evidence['required'] === true && '必需复核'].filter(Boolean).join(' · ');
}

/** The first few of a list in one line; '' where there are none. */
export const firstFew = (list: unknown, count: number): string =>
  displayList(list).slice(0, count).join('；');

export const firstEvidence = (sources: unknown, count: number): string =>
  firstFew(asList(sources).map(evidenceText), count);

export const quoteText = (quote: unknown): string =>
  ['ticker', 'price', 'currency'].map((key) => displayField(quote, key)).join(' ');

const validationStatusTone = (status: string): Tone =>
  status.includes('警报') ? 'bad' : /(?<![未不])通过/.test(status) ? 'good' : 'warn';

export function ValidationStatus({ status }: { status: unknown }) {
  const text = displayValue(status);
  return <Badge tone={validationStatusTone(text)}>{text}</Badge>;
}

export function Gaps({ gaps }: { gaps: unknown }) {
  const text = firstFew(gaps, 2);
  return text ? <p className="text-caption text-warn">缺口：{text}</p> : null;
}

/** One titled finding; several stand in `Findings`. */
export function Finding({
  title,
  tone = 'neutral',
  children,
}: {
  title: string;
  tone?: Tone;
  children: ReactNode;
}) {
  return (
    <div className="min-w-0 space-y-0.5">
      <h4 className={`text-caption ${toneText[tone]}`}>{title}</h4>
      {children}
    </div>
  );
}

export function Findings({ children }: { children: ReactNode }) {
  return <div className="grid grid-cols-[repeat(auto-fit,minmax(9rem,1fr))] gap-4">{children}</div>;
}

interface BulletListBoxProps {
  title: string;
  items: unknown;
  limit?: number;
  tone?: Tone;
}

export function BulletListBox({ title, items, limit = 4, tone = 'neutral' }: BulletListBoxProps) {
  const texts = displayList(items).slice(0, limit);
  return (
    <Finding title={title} tone={tone}>
      {texts.length === 0 ? (
        <p className="text-muted">待补充</p>
      ) : (
        <ul className="list-disc pl-4 marker:text-faint">
          {texts.map((text, index) => (
            <li key={index}>{text}</li>
          ))}
        </ul>
      )}
    </Finding>
  );
}
