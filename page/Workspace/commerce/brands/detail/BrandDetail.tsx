/*
 * Draws the page of one brand: a header with its actions, tiles with the contract terms, then
 * profit and loss, trend, settlements and change log. The brand arrives as a prop, while its
 * figures are asked of the ledger by its id. Editing, settling and reconciling are only reported
 * upwards through callbacks. Deletion is the one change made here, and it ends with onBack because
 * the page then has no brand to show.
 */
import { Pencil, Trash2 } from 'lucide-react';
import { Button } from '#page/ui/actions/Button.tsx';
import { Avatar } from '#page/ui/data/Avatar.tsx';
import { StateBadge } from '#page/ui/data/StateBadge.tsx';
import { StatRow, StatTile } from '#page/ui/data/StatTile.tsx';
import { lookUp } from '#page/ui/format/index.ts';
import { PageHeader } from '#page/ui/layout/PageHeader.tsx';
import { Panel } from '#page/ui/layout/Panel.tsx';
import { askToConfirm } from '#page/ui/overlays/ask-to-confirm.tsx';
import { BrandTrendChart } from '../../reports/charts.tsx';
import { SettlementList } from '../../settlement/SettlementList.tsx';
import { wholeYuan } from '../../ledger/money.ts';
import type { Brand } from '../../ledger/records.ts';
import { BRAND_STATUS, SLA_TIERS } from '../../ledger/statuses.ts';
import { useBrandLedger } from '../../ledger/store.ts';
import { hasBrandPermission } from '../../ledger/permissions.ts';
import { BrandPnlCard } from './BrandPnlCard.tsx';
import { ChangeLogList } from './ChangeLogList.tsx';

interface BrandDetailProps {
  brand: Brand;
  onBack: () => void;
  onEdit: () => void;
  onSettle: () => void;
  onReconcile: (settlementId: string) => void;
}

export function BrandDetail({ brand, onBack, onEdit, onSettle, onReconcile }: BrandDetailProps) {
  const { removeBrand, getBrandPnL, getBrandSettlements } = useBrandLedger();
  const pnl = getBrandPnL(brand.id);
  // Counts the settlements first, since that number decides whether a question is asked and is
  // quoted in it.
  const remove = async () => {
    const settled = getBrandSettlements(brand.id).length;
    const question = {
      title: `删除品牌「${brand.name}」？`,
      text: `它的 ${settled} 笔结算单会保留，并继续计入汇总。关闭程序前可以撤销删除；此后这些结算单无法再打开。`,
      action: '删除品牌',
      danger: true,
    };
    // A brand with no settlements is deleted without a question. With 3, the question names 3, and
    // a refusal returns here before the ledger or the view has changed.
    if (settled > 0 && !(await askToConfirm(question))) return;
    removeBrand(brand.id);
    onBack();
  };
  // Actions that the role does not hold are left out, not greyed. In the note, an empty category
  // or platform list is dropped before joining, so no stray separator is left: no category and the
  // platforms A and B give "A、B". The rates are already percentages, so 5 is shown as 5% without
  // multiplying. The profit card needs at least one month to appear.
  return (
    <Panel>
      <PageHeader
        back={{ label: '← 品牌列表', onClick: onBack }}
        title={brand.name}
        mark={
          <>
            <span className="order-first flex">
              <Avatar name={brand.name} size="small" />
            </span>
            <StateBadge looks={BRAND_STATUS} state={brand.status} />
          </>
        }
        note={[brand.category, brand.platforms.join('、')].filter(Boolean).join(' · ')}
      >
        {hasBrandPermission('brand:edit') && (
          <Button icon={Pencil} onClick={onEdit}>
            编辑品牌
          </Button>
        )}
        {hasBrandPermission('brand:delete') && (
          <Button icon={Trash2} onClick={() => void remove()}>
            删除品牌
          </Button>
        )}
      </PageHeader>
      <StatRow>
        <StatTile label="基础服务费率" value={`${brand.contractRate}%`} />
        <StatTile label="绩效佣金费率" value={`${brand.performanceRate}%`} />
        <StatTile label="固定月费" value={wholeYuan(brand.fixedMonthlyFee)} />
        <StatTile
          label="SLA 等级"
          value={
            <span className="text-body">{lookUp(SLA_TIERS, brand.slaTier)?.label ?? '—'}</span>
          }
        />
      </StatRow>
      {pnl && pnl.months.length > 0 && <BrandPnlCard pnl={pnl} />}
      <BrandTrendChart brandId={brand.id} height={180} />
      <SettlementList brand={brand} onSettle={onSettle} onReconcile={onReconcile} />
      {hasBrandPermission('audit:view') && <ChangeLogList brandId={brand.id} limit={20} />}
    </Panel>
  );
}
