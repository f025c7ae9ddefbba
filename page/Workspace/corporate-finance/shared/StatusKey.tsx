import { Badge } from '#page/ui/data/Badge.tsx';
import { lookUp } from '#page/ui/format/index.ts';
import type { Hue } from '#page/ui/tone.ts';

interface Props {
  status: string;
  tones: Record<string, Hue>;
  otherwise?: Hue;
}

/** A status in the service's own word, coloured by a table. */
export const StatusKey = ({ status, tones, otherwise = 'neutral' }: Props) => (
  <Badge tone={lookUp(tones, status) ?? otherwise}>{status || '—'}</Badge>
);
