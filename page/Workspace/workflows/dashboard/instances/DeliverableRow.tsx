/*
 * One deliverable as a list item: the icon follows its type, the description is cut after one
 * line, and a price may stand at the end.
 */
import { formatYuanExact } from '#page/ui/format/index.ts';
import { NamedIcon } from '#page/ui/look/icons.ts';
import { deliverableIcon } from '../../engine/display.ts';
import type { Deliverable } from '../../engine/records.ts';
import { Row } from '../layout.tsx';

export function DeliverableRow({ deliverable }: { deliverable: Deliverable }) {
  const { type, title, description, billable, billable_amount } = deliverable;
  // Both conditions must hold: a billable deliverable with amount 0 shows no price.
  return (
    <Row short mark={<NamedIcon name={deliverableIcon(type)} />} title={title} note={description}>
      {billable && billable_amount > 0 && (
        <span className="text-body text-fg">{formatYuanExact(billable_amount)}</span>
      )}
    </Row>
  );
}
