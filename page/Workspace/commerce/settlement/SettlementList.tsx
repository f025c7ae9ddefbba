/*
 * Lists a brand's settlements, newest first, with buttons to export them and to start a new one.
 * The rows come from the brand ledger store; settling and reconciling are passed up to the parent,
 * while the printable statement is opened here from local state. The permission checks decide
 * which of the two buttons appear.
 */
import { Download, Plus, ReceiptText } from 'lucide-react';
import { useState } from 'react';
import { Button } from '#page/ui/actions/Button.tsx';
import { GrowingList } from '#page/ui/data/GrowingList.tsx';
import { Card } from '#page/ui/layout/Card.tsx';
import { Section } from '#page/ui/layout/Section.tsx';
import { EmptyState } from '#page/ui/states/EmptyState.tsx';
import type { Brand, BrandSettlement } from '../ledger/records.ts';
import { useBrandLedger } from '../ledger/store.ts';
import { newestFirst } from '../ledger/totals.ts';
import { hasBrandPermission } from '../ledger/permissions.ts';
import { exportSettlementsCsv } from './export-csv.ts';
import { SettlementRow } from './SettlementRow.tsx';
import { SettlementStatement } from './statement/SettlementStatement.tsx';

interface SettlementListProps {
  brand: Brand;
  onSettle: () => void;
  /**
   * Receives the id only, so the parent has to find the settlement itself.
   */
  onReconcile: (settlementId: string) => void;
}

export function SettlementList({ brand, onSettle, onReconcile }: SettlementListProps) {
  // The same sorted array feeds both the rows and the CSV export, so the file follows the order on
  // screen.
  const settlements = newestFirst(useBrandLedger().getBrandSettlements(brand.id));
  // The settlement whose statement is open; undefined means that none is.
  const [stated, setStated] = useState<BrandSettlement>();

  // Exporting needs at least one settlement as well as the permission. Its promise is deliberately
  // dropped, since nothing here depends on the outcome.
  const buttons = (
    <>
      {settlements.length > 0 && hasBrandPermission('report:export') && (
        <Button
          look="quiet"
          size="small"
          icon={Download}
          onClick={() => void exportSettlementsCsv(brand, settlements)}
        >
          导出 CSV
        </Button>
      )}
      {hasBrandPermission('settlement:create') && (
        <Button look="primary" size="small" icon={Plus} onClick={onSettle}>
          新建结算
        </Button>
      )}
    </>
  );
  // The list defines four columns, and each row adopts them as a subgrid so that icons, texts,
  // amounts and buttons line up across rows. A change to the number of columns has to be made in
  // SettlementRow as well.
  return (
    <Section title="结算记录" aside={buttons}>
      <Card flush>
        {settlements.length === 0 && (
          <EmptyState
            icon={ReceiptText}
            title="暂无结算记录"
            text="创建第一笔结算单，开始追踪收入"
          />
        )}
        <ul className="grid grid-cols-[auto_minmax(0,1fr)_auto_auto] gap-x-3 divide-y divide-line">
          <GrowingList items={settlements}>
            {(settlement) => (
              <SettlementRow
                key={settlement.id}
                brand={brand}
                settlement={settlement}
                onReconcile={() => onReconcile(settlement.id)}
                onStatement={() => setStated(settlement)}
              />
            )}
          </GrowingList>
        </ul>
      </Card>
      {stated && (
        <SettlementStatement
          brand={brand}
          settlement={stated}
          onClose={() => setStated(undefined)}
        />
      )}
    </Section>
  );
}
