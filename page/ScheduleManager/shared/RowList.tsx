import type { ReactNode } from 'react';
import { useGrowingList } from '#page/ui/data/use-growing-list.ts';
import { Card } from '#page/ui/layout/Card.tsx';

interface RowListProps<Item> {
  label: string;
  items: Item[];
  /** In place of a list without entries. */
  empty: ReactNode;
  /** One `li`. */
  children: (item: Item, index: number) => ReactNode;
}

export function RowList<Item>({ label, items, empty, children }: RowListProps<Item>) {
  const { shown, moreRef } = useGrowingList(items);
  if (items.length === 0) return empty;
  return (
    <Card flush>
      <ul aria-label={label} className="divide-y divide-line">
        {shown.map(children)}
      </ul>
      {moreRef && <div ref={moreRef} className="h-px" />}
    </Card>
  );
}
