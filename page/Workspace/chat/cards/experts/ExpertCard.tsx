/*
 * Draws one list item for an expert, shared by the layouts of the panel, which pass the place in
 * the list and a mark of their own.
 */
import type { ReactNode } from 'react';
import { Emoji } from '#page/ui/data/Emoji.tsx';
import { Status } from '#page/ui/data/Status.tsx';
import type { OrchestratedExpert } from '../../stores/records.ts';
import { EXPERT_ACCENT_COLOURS, EXPERT_STATUS_STYLES, formatExpertElapsed } from './looks.ts';

interface ExpertCardProps {
  expert: OrchestratedExpert;
  /** From 0. */
  position: number;
  mark?: ReactNode;
}

/** One expert at work, with the state and the time it took. */
export function ExpertCard({ expert, position, mark }: ExpertCardProps) {
  // A status without a style looks like a waiting expert.
  const { label, tone } = EXPERT_STATUS_STYLES[expert.status] ?? EXPERT_STATUS_STYLES.idle;
  // False or an empty string, neither of which React draws, unless the expert is done and has a
  // time.
  const elapsed = expert.status === 'done' && formatExpertElapsed(expert.elapsed_ms);
  // The colours repeat: with six of them, position 6 gets the first again.
  const colour = EXPERT_ACCENT_COLOURS[position % EXPERT_ACCENT_COLOURS.length];
  const name = expert.label || expert.id;
  return (
    <li
      className="flex min-w-0 items-center gap-2 border-l-2 pl-2"
      style={{ borderColor: colour }}
      title={expert.error}
    >
      <Emoji>👤</Emoji>
      <span className="truncate" title={name}>
        {name}
      </span>
      <Status tone={tone} live={expert.status === 'working'}>
        {label}
        {elapsed && ` ${elapsed}`}
      </Status>
      {mark}
    </li>
  );
}
