/*
 * Small building blocks that the validation cards share: shortened lists, quote lines, status
 * badges and titled findings. They only turn parsed records into text and markup, and keep no
 * state.
 */
import type { ReactNode } from 'react';
import { Badge } from '#page/ui/data/Badge.tsx';
import { toneText, type Tone } from '#page/ui/look/tone.ts';
import type { Quote } from '../client/candidates.ts';

/** The first few in one line; '' where there are none. */
export const firstFew = (texts: string[], count: number): string =>
  texts.slice(0, count).join('；');

/**
 * A missing part keeps its place: 'QLSM', 40 and no currency give 'QLSM 40 —'.
 */
export const quoteText = ({ ticker, price, currency }: Quote): string =>
  [ticker, price, currency].map((part) => part || '—').join(' ');

/**
 * The order matters: '警报' wins even if the text also says '通过'. The lookbehind keeps '未通过' and
 * '不通过' from counting as passed, so they get 'warn', as does any other text, '' included.
 */
const validationStatusTone = (status: string): Tone =>
  status.includes('警报') ? 'bad' : /(?<![未不])通过/.test(status) ? 'good' : 'warn';

export function ValidationStatus({ status }: { status: string }) {
  return <Badge tone={validationStatusTone(status)}>{status || '—'}</Badge>;
}

/**
 * Shows at most two gaps, and no empty line when there are none.
 */
export function Gaps({ gaps }: { gaps: string[] }) {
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
  items: string[];
  /**
   * Rows beyond this are left out; BulletListBox takes 4 when it isn't given.
   */
  limit?: number;
  tone?: Tone;
}

export function BulletListBox({ title, items, limit = 4, tone = 'neutral' }: BulletListBoxProps) {
  return (
    <Finding title={title} tone={tone}>
      {items.length === 0 ? (
        <p className="text-muted">待补充</p>
      ) : (
        <ul className="list-disc pl-4 marker:text-faint">
          {items.slice(0, limit).map((text, index) => (
            <li key={index}>{text}</li>
          ))}
        </ul>
      )}
    </Finding>
  );
}
