import { LoaderCircle } from 'lucide-react';

/** Something is being fetched while the old content stays. A first load is a `Skeleton`. */
export function Spinner({ label = '加载中' }: { label?: string }) {
  return (
    <span role="status" aria-label={label} className="inline-grid text-muted">
      <LoaderCircle aria-hidden className="animate-spin" />
    </span>
  );
}
