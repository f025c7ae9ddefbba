import type { ReactNode } from 'react';

const grids = {
  cards: 'grid-cols-[repeat(auto-fill,minmax(min(18rem,100%),1fr))] gap-4',
  halves: 'grid-cols-[repeat(auto-fit,minmax(min(max(20rem,40%),100%),1fr))] gap-x-4 gap-y-6',
};

/** As many cards side by side as fit, or two halves. */
export function Grid({ of, children }: { of: keyof typeof grids; children: ReactNode }) {
  return <div className={`grid wrap-anywhere ${grids[of]}`}>{children}</div>;
}
