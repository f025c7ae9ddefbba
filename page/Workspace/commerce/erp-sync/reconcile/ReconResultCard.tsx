/*
 * Shows one reconciliation result as a list item, with its status, the differences, the rules that
 * were met and a notice where the figures cannot be written. For a single settlement that differs,
 * it can also store the shop's figures on that settlement in the brand ledger. The result is
 * handed in as it was computed, while the record already kept comes from the ledger itself, so the
 * "已写入" mark depends on both.
 */
import { CircleAlert, CircleCheck, CircleDashed, TriangleAlert } from 'lucide-react';
import { Button } from '#page/ui/actions/Button.tsx';
import { Badge } from '#page/ui/data/Badge.tsx';
import { Facts, LabelValueTile } from '#page/ui/data/Facts.tsx';
import { Status } from '#page/ui/data/Status.tsx';
import { formatLocaleNumber } from '#page/ui/format/index.ts';
import { Notice } from '#page/ui/states/Notice.tsx';
import { toneText } from '#page/ui/look/tone.ts';
import { nowIso } from '../../../shared/undo/records.ts';
import { useBrandLedger } from '../../ledger/store.ts';
import { hasBrandPermission } from '../../ledger/permissions.ts';
import { recordOf, type ReconciliationResult } from './reconcile.ts';

/**
 * Keyed by the status of a result, so a status added there needs an entry here before the lookup
 * in the card type-checks.
 */
const RECON_RESULT_STATUS = {
  matched: { label: '完全匹配', tone: 'good', Icon: CircleCheck },
  within_tolerance: { label: '容差内', tone: 'info', Icon: CircleCheck },
  diff: { label: '差异', tone: 'warn', Icon: TriangleAlert },
  alert: { label: '预警', tone: 'bad', Icon: CircleAlert },
  open: { label: '待核对', tone: 'warn', Icon: CircleDashed },
} as const;

const NOT_TOLD = <span className="text-muted">未提供</span>;

/**
 * A negative number brings its own minus, so only the plus is added here. Zero counts as agreement
 * and shows in green with a plus; null means that the orders don't tell the figure, which is not
 * the same as no difference.
 */
const signed = (diff: number | null) =>
  diff === null ? (
    NOT_TOLD
  ) : (
    <span className={diff === 0 ? 'text-good' : 'text-warn'}>
      {diff >= 0 && '+'}
      {formatLocaleNumber(diff)}
    </span>
  );

function WriteBack({ result }: { result: ReconciliationResult }) {
  const { settlements, setReconciliation } = useBrandLedger();
  // Undefined when the settlement has left the ledger or has no record yet; recordOf then takes
  // the deductions as 0.
  const kept = settlements.find(({ id }) => id === result.settlementId)?.reconciliation;
  // Deductions typed in earlier are carried over: a commission of 8300 with 300 deducted gives a
  // final payable of 8000.
  const record = recordOf(result, kept);
  // A result can differ and still lack a figure, such as a GMV of 1000 against 2000 with the
  // commission unknown. There is nothing complete to write then.
  if (!record) return null;
  // The figures that decide whether the ledger already holds this result. Deductions are left out
  // because the new record copies them from the kept one, and the time because it changes with
  // each write.
  const figures = ['gmv', 'commission', 'refunds', 'finalPayable'] as const;
  return (
    <div className="ml-auto flex items-center gap-3">
      {figures.every((figure) => kept?.[figure] === record[figure]) && (
        <Status tone="good">已写入</Status>
      )}
      <Button
        size="small"
        onClick={() =>
          setReconciliation(result.settlementId, { ...record, reconciledAt: nowIso() })
        }
      >
        更新结算单
      </Button>
    </div>
  );
}

interface ReconResultCardProps {
  result: ReconciliationResult;
  outdated: boolean;
}

export function ReconResultCard({ result, outdated }: ReconResultCardProps) {
  const { status, triggeredRules, settlementCount, gmvDiff, commissionDiff, refunds } = result;
  const { label, tone, Icon } = RECON_RESULT_STATUS[status];
  // "open" is not among these: a figure is missing there, so no difference has been established.
  const differs = status === 'diff' || status === 'alert';
  // With several settlements our figures are their sum and settlementId names just the first, so
  // writing would put the whole month's figures on one of them.
  const isOne = settlementCount === 1;
  return (
    <li className="space-y-2 px-4 py-3">
      <div className="flex min-h-7 items-center gap-2">
        <Icon aria-hidden className={toneText[tone]} />
        <span className="truncate font-strong">{result.brandName}</span>
        <span className="shrink-0 text-muted tabular-nums">{result.month}</span>
        <Badge tone={tone}>{label}</Badge>
        {!isOne && <span className="text-caption text-muted">{settlementCount} 张结算单合计</span>}
        {differs && isOne && !outdated && hasBrandPermission('settlement:reconcile') && (
          <WriteBack result={result} />
        )}
      </div>
      <div className="space-y-2 pl-6">
        <Facts>
          <LabelValueTile label="GMV 差异" value={signed(gmvDiff)} />
          <LabelValueTile
            label="顾客退款"
            value={refunds === null ? NOT_TOLD : formatLocaleNumber(refunds)}
          />
          <LabelValueTile label="佣金差异" value={signed(commissionDiff)} />
        </Facts>
        {triggeredRules.length > 0 && (
          <p className="text-caption text-muted">触发规则: {triggeredRules.join(' · ')}</p>
        )}
        {isOne && (gmvDiff === null || commissionDiff === null) && (
          <Notice tone="warn">
            订单中的{gmvDiff === null ? '金额' : '佣金'}
            未提供或无法识别，补全文件并重新导入后才能写入结算单
          </Notice>
        )}
        {!isOne && differs && (
          <Notice tone="warn">
            当月有多张结算单，订单无法区分归属，不能写入：请在品牌台账中更正或逐张对账
          </Notice>
        )}
      </div>
    </li>
  );
}
