import type { ReactNode } from 'react';
import { Rows } from '../layout/Rows.tsx';
import { GrowingList } from './GrowingList.tsx';

interface RowListProps<Item> {
  label: string;
  items: Item[];
  /** In place of a list without entries. */
  empty: ReactNode;
  /** One `li`. */
  children: (item: Item, index: number) => ReactNode;
}

/** A card of rows, however many there are. */
export function RowList<Item>({ label, items, empty, children }: RowListProps<Item>) {
  if (items.length === 0) return empty;
  return (
    <Rows label={label}>
      <GrowingList items={items}>{children}</GrowingList>
    </Rows>
  );
}
