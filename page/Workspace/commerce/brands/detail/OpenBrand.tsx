import { useKept } from '#page/session/kept.ts';
import { Button } from '#page/ui/actions/Button.tsx';
import { Panel } from '#page/ui/layout/Panel.tsx';
import { SettlementForm } from '../../settlement/SettlementForm.tsx';
import { SettlementReconciliation } from '../../settlement/SettlementReconciliation.tsx';
import { BrandForm } from '../BrandForm.tsx';
import { termsOf } from '../../ledger/amounts.ts';
import type { Brand } from '../../ledger/records.ts';
import { useBrandLedger } from '../../ledger/store.ts';
import { BrandDetail } from './BrandDetail.tsx';

type View =
  | { name: 'detail' | 'edit' | 'settlement' }
  | { name: 'reconcile'; settlementId: string };

/** One brand, and the forms that are reached from it. */
export function OpenBrand({ brand, onBack }: { brand: Brand; onBack: () => void }) {
  const ledger = useBrandLedger();
  const [view, setView] = useKept<View>(`brands/${brand.id}/view`, { name: 'detail' });
  const toDetail = () => setView({ name: 'detail' });

  if (view.name === 'edit') {
    const showList = () => {
      toDetail();
      onBack();
    };
    return <BrandForm brand={brand} onSaved={showList} onCancel={toDetail} />;
  }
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
      onBack={onBack}
      onEdit={() => setView({ name: 'edit' })}
      onSettle={() => setView({ name: 'settlement' })}
      onReconcile={(settlementId) => setView({ name: 'reconcile', settlementId })}
    />
  );
}
