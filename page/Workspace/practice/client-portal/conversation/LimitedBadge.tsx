import { Lock } from 'lucide-react';
import { Badge } from '#page/ui/data/Badge.tsx';
import type { SendTarget } from '../data/records.ts';

/** Marks what not everybody in the channel reads, most often a remark that the client must not see. */
export const LimitedBadge = ({ readers }: { readers: SendTarget | undefined }) =>
  readers !== undefined &&
  readers !== 'all' && (
    <Badge tone="warn">
      <Lock aria-hidden className="size-3" />
      限定可见
    </Badge>
  );
