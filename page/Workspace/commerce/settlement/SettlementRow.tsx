/*
 * Renders one settlement as a row of the list: status icon, month with its breakdown, total with
 * tax, and the actions open to the user. Reconciling and the statement are left to the parent
 * through callbacks, while copying a summary and moving the status on are handled here. The status
 * drives the icon, the label, the copy button and the next step on offer.
 */
import { Button } from '#page/ui/actions/Button.tsx';
import { copyText } from '#page/ui/actions/copy-text.ts';
import { lookUp } from '#page/ui/format/index.ts';
import { addToast } from '#page/ui/overlays/toasts/toasts.ts';
import { toneText } from '#page/ui/look/tone.ts';
import { feeIn } from '../ledger/amounts.ts';
import { add, exactYuan, wholeYuan } from '../ledger/money.ts';
import type { Brand, BrandSettlement } from '../ledger/records.ts';
import { NEXT_SETTLEMENT_STATUS, settlementLook } from '../ledger/statuses.ts';
import { BrandLedgerStore } from '../ledger/store.ts';
import { hasBrandPermission } from '../ledger/permissions.ts';

interface SettlementRowProps {
  brand: Brand;
  settlement: BrandSettlement;
  onReconcile: () => void;
  onStatement: () => void;
}

export function SettlementRow({ brand, settlement, onReconcile, onStatement }: SettlementRowProps) {
  const { id, month, status, totalAmount } = settlement;
  const { label, tone, icon: Icon } = settlementLook(status);
  // Empty for a status with no successor, in which case the button for moving on is left out.
  const next = lookUp(NEXT_SETTLEMENT_STATUS, status);

  // Copies three lines: brand with month, the amount including tax, and the status. The row shows
  // total and tax apart, but the summary adds them, so 1000 and 60 are sent as 1060. The success
  // toast waits for the copy to report that it worked, and a failure gets its own message.
  const copySummary = async () => {
    const lines = [
      `${brand.name} ${month} 结算单`,
      `价税合计: ${exactYuan(add(totalAmount, settlement.taxAmount))}`,
      `状态: ${label}`,
    ];
    if (await copyText(lines.join('\n'))) addToast('已复制结算摘要，可粘贴给品牌方', 'success');
    else addToast('复制失败，请重试', 'error');
  };

  // The row spans the whole list and takes over its columns, so it must keep exactly four
  // children: icon, text, amounts and buttons. Three of the buttons depend on a permission each,
  // whereas copying depends on the status being confirmed. The store is read at the moment of the
  // click, so the row does not subscribe to it.
  return (
    <li className="col-span-full grid grid-cols-subgrid items-center px-3 py-2 tabular-nums">
      <Icon aria-hidden className={toneText[tone]} />
      <div>
        {month} <span className={`ml-1 text-caption ${toneText[tone]}`}>{label}</span>
        <p className="text-caption break-keep text-muted">
          GMV {wholeYuan(settlement.gmv)} · 基础 {wholeYuan(settlement.baseServiceFee)} + 绩效{' '}
          {wholeYuan(settlement.performanceCommission)} + 月费 {wholeYuan(feeIn(settlement))}
        </p>
      </div>
      <div className="text-right">
        <p className="font-strong">{wholeYuan(totalAmount)}</p>
        <p className="text-caption text-muted">税 {wholeYuan(settlement.taxAmount)}</p>
      </div>
      <div className="flex">
        {hasBrandPermission('settlement:reconcile') && (
          <Button look="quiet" size="small" onClick={onReconcile}>
            对账
          </Button>
        )}
        {hasBrandPermission('settlement:print') && (
          <Button look="quiet" size="small" onClick={onStatement}>
            结算单
          </Button>
        )}
        {status === 'confirmed' && (
          <Button
            look="quiet"
            size="small"
            title="复制结算摘要到剪贴板，发送给品牌方"
            onClick={() => void copySummary()}
          >
            发送
          </Button>
        )}
        {next && hasBrandPermission('settlement:edit_status') && (
          <span className="ml-auto flex pl-1">
            <Button
              size="small"
              onClick={() => BrandLedgerStore.getState().updateSettlementStatus(id, next)}
            >
              → {settlementLook(next).label}
            </Button>
          </span>
        )}
      </div>
    </li>
  );
}
