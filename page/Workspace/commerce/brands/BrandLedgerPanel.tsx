import { useState } from 'react';
import { Button } from '#page/ui/actions/Button.tsx';
import { Panel } from '#page/ui/layout/Panel.tsx';
import { SettlementForm } from '../settlement/SettlementForm.tsx';
import { SettlementReconciliation } from '../settlement/SettlementReconciliation.tsx';
import { BrandForm } from './BrandForm.tsx';
import { BrandDetail } from './detail/BrandDetail.tsx';
import { termsOf } from './ledger/amounts.ts';
import { useBrandLedger } from './ledger/store.ts';
import { BrandList } from './list/BrandList.tsx';
import { canAccessBrand } from './roles/access.ts';

type BrandLedgerView =
  | { name: 'list' | 'add' | 'detail' | 'edit' | 'settlement' }
  | { name: 'reconcile'; settlementId: string };

/** The brands that the firm runs shops for, and what each owes month by month. */
export function BrandLedgerPanel() {
  const ledger = useBrandLedger();
  const [view, setView] = useState<BrandLedgerView>({ name: 'list' });
  const brand = ledger.brands.find(({ id }) => id === ledger.activeBrandId && canAccessBrand(id));
  const toList = () => setView({ name: 'list' });
  const toDetail = () => setView({ name: 'detail' });

  if (view.name === 'add') return <BrandForm onSaved={toList} onCancel={toList} />;
  if (view.name === 'list' || !brand) {
    const open = (id: string) => {
      ledger.setActiveBrand(id);
      toDetail();
    };
    return <BrandList onOpen={open} onAdd={() => setView({ name: 'add' })} />;
  }
  if (view.name === 'edit') return <BrandForm brand={brand} onSaved={toList} onCancel={toDetail} />;
  if (view.name === 'settlement') return <SettlementForm brand={brand} onClose={toDetail} />;

  const settlement =
    view.name === 'reconcile' && ledger.settlements.find(({ id }) => id === view.settlementId);
  if (settlement) {
    return (
      <Panel width="reading">
        <div className="mb-1 -ml-2">
          <Button look="quiet" size="small" onClick={toDetail}>
            ← {brand.name} · 结算记录
          </Button>
        </div>
        <SettlementReconciliation
          settlement={settlement}
          fixedMonthlyFee={termsOf(settlement, brand).fixedMonthlyFee}
          externalData={settlement.reconciliation ?? null}
          onExternalDataChange={(record) => ledger.setReconciliation(settlement.id, record)}
        />
      </Panel>
    );
  }
  return (
    <BrandDetail
      brand={brand}
      onBack={toList}
      onEdit={() => setView({ name: 'edit' })}
      onSettle={() => setView({ name: 'settlement' })}
      onReconcile={(settlementId) => setView({ name: 'reconcile', settlementId })}
    />
  );
}
