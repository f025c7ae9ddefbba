/*
 * Draws a list of rows inside a card and lets one row at a time be open. The open row is
 * remembered by its item's id, so it stays the same row when the items are filtered or reordered.
 * Drawing a row is left to the caller's function, which gets the item with its open state and
 * toggle.
 */
import { Fragment, useState, type ReactNode } from 'react';
import { GrowingList } from '#page/ui/data/GrowingList.tsx';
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
  return (
    <Card flush>
      <div className="divide-y divide-line">
        <GrowingList items={props.items} of="div">
          {(item) => (
            <Fragment key={item.id}>
              {props.children(item, {
                open: item.id === openId,
                // Pressing the open row closes it; pressing another replaces the id, which closes
                // the earlier row.
                onToggle: () => setOpenId(item.id === openId ? undefined : item.id),
              })}
            </Fragment>
          )}
        </GrowingList>
      </div>
    </Card>
  );
}
