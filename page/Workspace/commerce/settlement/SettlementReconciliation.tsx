/*
 * Sets one settlement beside the brand owner's figures and shows where they differ. The figures
 * come from the parent; `compareSettlement` turns them into rows, from which the badges, the table
 * and the warning are all derived. New figures travel from the form through the parent's callback
 * and return as a prop, so the comparison itself is never stored here.
 */
import { Check, Clock, Pencil, TriangleAlert } from 'lucide-react';
import { useKept } from '#page/session/kept.ts';
import { Button } from '#page/ui/actions/Button.tsx';
import { Badge } from '#page/ui/data/Badge.tsx';
import { Table, type Column } from '#page/ui/data/Table.tsx';
import { Card } from '#page/ui/layout/Card.tsx';
import { PageHeader } from '#page/ui/layout/PageHeader.tsx';
import { Notice } from '#page/ui/states/Notice.tsx';
import { exactYuan } from '../ledger/money.ts';
import type { BrandSettlement, ReconciliationRecord } from '../ledger/records.ts';
import { compareSettlement, type ReconComparisonRow } from './comparison.ts';
import { ExternalFiguresForm } from './ExternalFiguresForm.tsx';

/**
 * Keyed by the row status of comparison.ts, so a new status there needs a sign here.
 */
const SIGNS = {
  matched: <Check aria-label="匹配" className="text-good" />,
  diff: <TriangleAlert aria-label="有差异" className="text-warn" />,
  pending: <Clock aria-label="待录入" className="text-faint" />,
};

const columns: Column<ReconComparisonRow>[] = [
  { head: '项目', long: 'cut', cell: ({ label }) => label },
  { head: '我方核算', figure: true, cell: ({ internal }) => exactYuan(internal) },
  {
    head: '→',
    figure: true,
    // Filled only for rows that differ. The difference is ours less theirs, so 1000 against 900
    // shows as a green +100, while a negative one is red and gets no sign added here.
    cell: ({ status, diff }) =>
      status === 'diff' && (
        <span className={diff > 0 ? 'text-good' : 'text-bad'}>
          {diff > 0 && '+'}
          {exactYuan(diff)}
        </span>
      ),
  },
  { head: '品牌方数据', figure: true, cell: ({ external }) => exactYuan(external) },
  { head: '状态', cell: ({ status }) => SIGNS[status] },
];

interface SettlementReconciliationProps {
  settlement: BrandSettlement;
  /**
   * Handed in apart from the settlement; it becomes part of the fee compared with the brand
   * owner's commission and payable amount.
   */
  fixedMonthlyFee: number;
  /**
   * Null until figures have been recorded, which hides the table and shows the form in its place.
   */
  externalData: ReconciliationRecord | null;
  /** Answers whether the record was kept; if not, the form stays open. */
  onExternalDataChange: (record: ReconciliationRecord) => boolean;
}

/** One settlement beside the brand owner's own figures. */
export function SettlementReconciliation(props: SettlementReconciliationProps) {
  const { settlement, fixedMonthlyFee, externalData, onExternalDataChange } = props;
  // The form's entries and the editing flag are both kept under this name, the flag with a suffix,
  // so each settlement has its own draft and its own open form.
  const name = `settlements/${settlement.id}`;
  const [editing, setEditing] = useKept(`${name}/editing`, false);
  // Without figures the rows are empty, so the badges and the warning disappear without checks of
  // their own.
  const rows = externalData ? compareSettlement(settlement, fixedMonthlyFee, externalData) : [];
  const matched = rows.filter(({ status }) => status === 'matched').length;
  // Rows still waiting for a figure fall into neither group: with two matched, one differing and
  // one pending, the badges read 2 and 1.
  const differing = rows.filter(({ status }) => status === 'diff');

  const counts = (
    <>
      {matched > 0 && <Badge tone="good">{matched} 项匹配</Badge>}
      {differing.length > 0 && <Badge tone="warn">{differing.length} 项差异</Badge>}
    </>
  );
  // Refunds are tested against undefined, so a recorded 0 is still shown. The warning prints the
  // difference without its sign, as both amounts stand beside it. The form also appears when
  // `editing` is false but no figures exist; after a first submit it gives way once the parent
  // passes the record back.
  return (
    <div className="space-y-4">
      <PageHeader title={`${settlement.month} 结算对账`} mark={counts} />
      {externalData && (
        <Card flush>
          <Table
            label="我方核算与品牌方数据"
            columns={columns}
            rows={rows}
            rowKey={({ label }) => label}
          />
        </Card>
      )}
      {externalData?.refunds !== undefined && (
        <p className="text-caption text-muted">
          品牌方 GMV 中有顾客退款 {exactYuan(externalData.refunds)}，不从服务费中扣除
        </p>
      )}
      {differing.length > 0 && (
        <Notice tone="warn">
          需要核实 {differing.length} 项差异：
          {differing.map(({ label, internal, external, diff }) => (
            <p key={label} className="mt-1 text-caption text-muted">
              • {label}：我方 {exactYuan(internal)} vs 品牌方 {exactYuan(external)}，差异{' '}
              {exactYuan(Math.abs(diff))}
            </p>
          ))}
        </Notice>
      )}
      {editing || !externalData ? (
        <ExternalFiguresForm
          name={name}
          record={externalData}
          onSubmit={onExternalDataChange}
          onClose={() => setEditing(false)}
        />
      ) : (
        <Button icon={Pencil} onClick={() => setEditing(true)}>
          修改品牌方数据
        </Button>
      )}
    </div>
  );
}
