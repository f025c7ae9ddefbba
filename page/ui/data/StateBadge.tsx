import { lookUp } from '../format/text.ts';
import type { Hue } from '../look/tone.ts';
import { Badge } from './Badge.tsx';

export type StateLooks<State extends string = string> = Record<State, { label: string; tone: Hue }>;

/** A state by the word and colour that its table gives it; an unknown one shows as it came. */
export function StateBadge({ looks, state }: { looks: StateLooks; state: string }) {
  const look = lookUp(looks, state);
  return <Badge tone={look?.tone ?? 'neutral'}>{look?.label ?? (state || '—')}</Badge>;
}
