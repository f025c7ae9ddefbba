import type { ReactNode } from 'react';
import { Card } from '../layout/Card.tsx';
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
    <Card flush>
      <ul aria-label={label} className="divide-y divide-line">
        <GrowingList items={items}>{children}</GrowingList>
      </ul>
    </Card>
  );
}
