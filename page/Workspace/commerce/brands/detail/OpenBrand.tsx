/*
 * Picks the screen for an opened brand: its details, the brand form, the settlement form or a
 * reconciliation. The view is held by the parent; a button calls onView, and the new view comes
 * back as a prop.
 */
import { Button } from '#page/ui/actions/Button.tsx';
import { Panel } from '#page/ui/layout/Panel.tsx';
import { SettlementForm } from '../../settlement/SettlementForm.tsx';
import { SettlementReconciliation } from '../../settlement/SettlementReconciliation.tsx';
import { BrandForm } from '../BrandForm.tsx';
import { feeIn } from '../../ledger/amounts.ts';
import type { Brand } from '../../ledger/records.ts';
import { useBrandLedger } from '../../ledger/store.ts';
import { BrandDetail } from './BrandDetail.tsx';

/**
 * Only a reconciliation carries an id, so the compiler demands one there and nowhere else.
 */
export type BrandView =
  | { name: 'detail' | 'edit' | 'settlement' }
  | { name: 'reconcile'; settlementId: string };

interface OpenBrandProps {
  brand: Brand;
  view: BrandView;
  onView: (view: BrandView) => void;
  onBack: () => void;
}

/** One brand, and the forms that are reached from it. */
export function OpenBrand({ brand, view, onView, onBack }: OpenBrandProps) {
  const ledger = useBrandLedger();
  const toDetail = () => onView({ name: 'detail' });

  // Saving leaves for wherever onBack leads, while cancelling returns to the details.
  if (view.name === 'edit') return <BrandForm brand={brand} onSaved={onBack} onCancel={toDetail} />;
  if (view.name === 'settlement') return <SettlementForm brand={brand} onClose={toDetail} />;

  // This is false for another view and undefined when the ledger has no such settlement. Both fall
  // through to the details, so a kept view with an outdated id still shows something.
  const settlement =
    view.name === 'reconcile' && ledger.settlements.find(({ id }) => id === view.settlementId);
  if (settlement) {
    // The reconciliation record lives in the ledger, not in this component: it is read from the
    // settlement, with null for none, and each change is written back under the settlement's id.
    return (
      <Panel width="reading">
        <div className="mb-1 -ml-2">
          <Button look="quiet" size="small" onClick={toDetail}>
            ← {brand.name} · 结算记录
          </Button>
        </div>
        <SettlementReconciliation
          settlement={settlement}
          fixedMonthlyFee={feeIn(settlement)}
          externalData={settlement.reconciliation ?? null}
          onExternalDataChange={(record) => ledger.setReconciliation(settlement.id, record)}
        />
      </Panel>
    );
  }
  return (
    <BrandDetail
      brand={brand}
      onBack={onBack}
      onEdit={() => onView({ name: 'edit' })}
      onSettle={() => onView({ name: 'settlement' })}
      onReconcile={(settlementId) => onView({ name: 'reconcile', settlementId })}
    />
  );
}
