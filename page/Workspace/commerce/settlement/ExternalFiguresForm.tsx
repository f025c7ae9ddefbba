/*
 * Collects four figures from the brand owner's statement and hands them on as one reconciliation
 * record. Entries live in a kept form under the given name, start from the existing record if
 * there is one, and are forgotten only when the form closes. Submitting closes it only if the
 * caller answers that the record was kept.
 */
import { useKeptForm } from '#page/session/kept.ts';
import { FieldGrid } from '#page/ui/fields/Field.tsx';
import { Form } from '#page/ui/fields/Form.tsx';
import { NumberField, type NumberValue } from '#page/ui/fields/NumberField.tsx';
import { Section } from '#page/ui/layout/Section.tsx';
import { nowIso } from '../../shared/undo/records.ts';
import type { ReconciliationRecord } from '../ledger/records.ts';

interface ExternalFiguresFormProps {
  /** Under which its entries are kept. */
  name: string;
  record: ReconciliationRecord | null;
  /** Answers whether the record was kept; if not, the form stays open. */
  onSubmit: (record: ReconciliationRecord) => boolean;
  onClose: () => void;
}

/**
 * Undefined and 0 both become a blank field, and submitting turns a blank back into 0, so a stored
 * 0 survives a round trip.
 */
const typed = (figure: number | undefined): NumberValue => figure || '';

/** The brand owner's figures, typed in from their statement. */
export function ExternalFiguresForm({ name, record, onSubmit, onClose }: ExternalFiguresFormProps) {
  const { values, field, forget } = useKeptForm(name, {
    gmv: typed(record?.gmv),
    commission: typed(record?.commission),
    deductions: typed(record?.deductions),
    finalPayable: typed(record?.finalPayable),
  });
  // Used for cancelling and after a successful submit, so in both cases a later opening starts
  // from the record and not from old entries.
  const close = () => {
    forget();
    onClose();
  };
  const submit = () => {
    // The old record is spread first, so fields this form does not show, such as refunds, are
    // carried over while the four figures replace theirs. An existing source is kept too, but the
    // time is new with each submit. A null record spreads to nothing.
    const saved = onSubmit({
      ...record,
      gmv: values.gmv || 0,
      commission: values.commission || 0,
      deductions: values.deductions || 0,
      finalPayable: values.finalPayable || 0,
      source: record?.source ?? '品牌方对账单',
      reconciledAt: nowIso(),
    });
    if (saved) close();
  };
  // Cancelling is offered only when a record exists, since without one there is nothing to go back
  // to.
  return (
    <Section title="录入品牌方对账数据">
      <div className="max-w-form">
        <Form action="开始对账" onSubmit={submit} onCancel={record ? close : undefined}>
          <FieldGrid>
            <NumberField label="品牌方 GMV" money {...field('gmv')} />
            <NumberField label="品牌方佣金额" money {...field('commission')} />
            <NumberField label="扣款/调整" money {...field('deductions')} />
            <NumberField label="品牌方应付金额" money {...field('finalPayable')} />
          </FieldGrid>
        </Form>
      </div>
    </Section>
  );
}
