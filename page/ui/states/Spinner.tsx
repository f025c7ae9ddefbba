import { LoaderCircle } from 'lucide-react';

/** Something is being fetched while the old content stays. A first load is a `Skeleton`. */
export function Spinner({ label = '加载中' }: { label?: string }) {
  return (
    <span role="status" aria-label={label} className="inline-grid text-muted">
      <LoaderCircle aria-hidden className="animate-spin" />
    </span>
  );
}

/** A first load that says in words what is coming. */
export function LoadingLine({ children }: { children: string }) {
  return (
    <p className="flex items-center justify-center gap-2 py-12 text-muted">
      <Spinner />
      {children}
    </p>
  );
}
