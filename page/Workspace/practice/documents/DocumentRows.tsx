import { Fragment, useState, type ReactNode } from 'react';
import { useGrowingList } from '#page/ui/data/use-growing-list.ts';
import { Card } from '#page/ui/layout/Card.tsx';

export interface RowState {
  open: boolean;
  onToggle: () => void;
}

interface DocumentRowsProps<Item> {
  items: Item[];
  children: (item: Item, state: RowState) => ReactNode;
}

/** Rows of which one at a time is open. */
export function DocumentRows<Item extends { id: string }>(props: DocumentRowsProps<Item>) {
  const [openId, setOpenId] = useState<string>();
  const { shown, moreRef } = useGrowingList(props.items);
  return (
    <Card flush>
      <div className="divide-y divide-line">
        {shown.map((item) => (
          <Fragment key={item.id}>
            {props.children(item, {
              open: item.id === openId,
              onToggle: () => setOpenId(item.id === openId ? undefined : item.id),
            })}
          </Fragment>
        ))}
      </div>
      {moreRef && <div ref={moreRef} className="h-px" />}
    </Card>
  );
}
