import type { ReactNode } from 'react';
import { useGrowingList } from './use-growing-list.ts';

interface GrowingListProps<Item> {
  items: Item[];
  /** What the entries are, since a mark of the same kind stands behind the last one drawn. */
  of?: 'li' | 'div';
  children: (item: Item, index: number) => ReactNode;
}

/** The entries of a list or grid that may be long: the first hundred, and more as they are scrolled to. */
export function GrowingList<Item>({ items, of: Mark = 'li', children }: GrowingListProps<Item>) {
  const { shown, moreRef } = useGrowingList(items);
  return (
    <>
      {shown.map(children)}
      {moreRef && <Mark ref={moreRef} aria-hidden className="h-px" />}
    </>
  );
}
