import type { ReactNode } from 'react';

/** One line of things. Where the window is too narrow it moves sideways, and fades where it goes on. */
export function ScrollRow({ children }: { children: ReactNode }) {
  // The margin leaves room for the focus ring, which would be cut off.
  return <div className="-m-1 flex min-w-0 scroll-row items-center p-1">{children}</div>;
}
