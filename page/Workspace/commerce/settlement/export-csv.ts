/*
 * Turns settlements into a CSV file, one line each below a fixed header, and offers it as a
 * download named after the brand and the day.
 */
import { downloadWithToast } from '#page/files/download.ts';
import { formatFixed, today } from '#page/ui/format/index.ts';
import { feeIn } from '../ledger/amounts.ts';
import { subtract } from '../ledger/money.ts';
import type { Brand, BrandSettlement } from '../ledger/records.ts';
import { settlementLook } from '../ledger/statuses.ts';

/**
 * These nine headings have to stay in the order in which `lineOf` lists its cells.
 */
const HEAD = '月份,GMV,基础服务费,绩效佣金,固定月费,合计金额,税额,状态,对账差异';

/** No cell holds free text, so none needs quotes. */
function lineOf(settlement: BrandSettlement): string {
  // Without a reconciled payable amount the last cell stays empty, which keeps it apart from a
  // difference of 0.
  const payable = settlement.reconciliation?.finalPayable;
  return [
    settlement.month,
    settlement.gmv,
    settlement.baseServiceFee,
    settlement.performanceCommission,
    feeIn(settlement),
    settlement.totalAmount,
    settlement.taxAmount,
    settlementLook(settlement.status).label,
    payable === undefined ? '' : formatFixed(subtract(settlement.totalAmount, payable), 2),
  ].join(',');
}

export function exportSettlementsCsv(
  brand: Brand,
  settlements: BrandSettlement[],
): Promise<boolean> {
  const lines = [HEAD, ...settlements.map(lineOf)];
  // The leading byte order mark lets spreadsheet programs recognise UTF-8, without which the
  // Chinese headings may come out garbled.
  const file = new Blob([`\u{FEFF}${lines.join('\n')}`], { type: 'text/csv' });
  return downloadWithToast(file, `结算明细_${brand.name}_${today()}.csv`);
}
