/*
 * Lays out the settlement statement as plain markup: issuer, both parties, fees, an optional check
 * against outside figures, and the signature boxes. The same markup serves the preview, the
 * printer and the PDF export, which copies its inner HTML into a page that carries `sheet.css` and
 * may load nothing else. A class styled elsewhere, or an image, would therefore be missing from
 * the PDF.
 */
import { formatDate, formatYuanCents, lookUp } from '#page/ui/format/index.ts';
import { nowIso } from '../../../shared/undo/records.ts';
import { feeIn, termsOf } from '../../ledger/amounts.ts';
import { add, subtract } from '../../ledger/money.ts';
import type { Brand, BrandSettlement, Firm, ReconciliationRecord } from '../../ledger/records.ts';
import './sheet.css';

/**
 * The preview dialog's caller passes all of this but the firm, which the dialog adds from the
 * ledger.
 */
export interface StatementProps {
  brand: Brand;
  settlement: BrandSettlement;
  firm: Firm;
}

/** The column's head names the unit. */
const figure = (amount: number) => formatYuanCents(amount).replace('¥', '');

/**
 * The rates are there to be read and aren't multiplied here: service fee, commission, total and
 * tax are printed as the settlement holds them. Only the last row is worked out, as total plus
 * tax, so 1000 and 60 print as 1060.
 */
function FeeTable({ brand, settlement }: Omit<StatementProps, 'firm'>) {
  const terms = termsOf(settlement, brand);
  const lines = [
    ['月度 GMV', '—', '—', settlement.gmv],
    ['基础服务费', 'GMV × 费率', `${terms.contractRate}%`, settlement.baseServiceFee],
    ['绩效佣金', 'GMV × 费率', `${terms.performanceRate}%`, settlement.performanceCommission],
    ['固定月费', '月度固定', '—', feeIn(settlement)],
  ] as const;
  return (
    <table>
      <thead>
        <tr>
          <th>项目</th>
          <th>计算基础</th>
          <th>费率</th>
          <th>金额 (元)</th>
        </tr>
      </thead>
      <tbody>
        {lines.map(([item, basis, rate, amount]) => (
          <tr key={item}>
            <td>{item}</td>
            <td>{basis}</td>
            <td>{rate}</td>
            <td>{figure(amount)}</td>
          </tr>
        ))}
        <tr className="total">
          <td colSpan={3}>应收合计（税前）</td>
          <td>{figure(settlement.totalAmount)}</td>
        </tr>
        <tr>
          <td>服務稅 (6%)</td>
          <td />
          <td />
          <td>{figure(settlement.taxAmount)}</td>
        </tr>
        <tr className="total">
          <td colSpan={3}>价税合计</td>
          <td>{figure(add(settlement.totalAmount, settlement.taxAmount))}</td>
        </tr>
      </tbody>
    </table>
  );
}

/** Where the figures come from, as the brand owner may read it; what was typed stands as it is. */
const SOURCES: Record<string, string> = { erp_auto_recon: 'ERP 订单对账' };

/**
 * Only undefined counts as unknown. A zero is a real figure and is printed as one.
 */
const known = (amount: number | undefined) => (amount === undefined ? '—' : figure(amount));

function Verification({ gmv, record }: { gmv: number; record: ReconciliationRecord }) {
  // The outside figure comes first: 1200 there against 1000 here gives 200, and a negative result
  // means that the settlement holds more. Without an outside figure there is no difference to
  // show.
  const diff = record.gmv === undefined ? undefined : subtract(record.gmv, gmv);
  const { deductions } = record;
  // The optional third item becomes the CSS class of the value. A missing refund leaves its row
  // out, while other missing amounts keep theirs with a dash. Deductions are shown with their sign
  // turned, 50 as -50; the `&&` lets undefined through to the dash and keeps 0 from becoming -0.
  const facts = [
    ['外部 GMV', known(record.gmv)],
    ['GMV 差异', known(diff), diff === 0 ? 'same' : 'differs'],
    ...(record.refunds === undefined ? [] : [['顾客退款', figure(record.refunds)]]),
    ['外部佣金', known(record.commission)],
    ['扣款/调整', known(deductions && -deductions)],
    ['数据来源', lookUp(SOURCES, record.source) ?? record.source],
    ['对账时间', formatDate(record.reconciledAt)],
  ];
  return (
    <section>
      <h3>对账核验</h3>
      <dl>
        {facts.map(([label, value, look]) => (
          <div key={label}>
            <dt>{label}</dt>
            <dd className={look}>{value}</dd>
          </div>
        ))}
      </dl>
    </section>
  );
}

/** What is printed. It takes its look from `sheet.css` alone. */
export function StatementSheet({ brand, settlement, firm }: StatementProps) {
  // The date of issue is the moment of rendering, so the same settlement opened on another day
  // carries another date. The statement number is the first 12 characters of the settlement's id
  // in capitals.
  return (
    <article id="settlement-print-area">
      <header className="issuer">
        <h1>{firm.name}</h1>
        {firm.address && <p>{firm.address}</p>}
        {firm.taxId && <p>税号: {firm.taxId}</p>}
      </header>
      <div className="title">
        <h2>品牌服务结算单</h2>
        <p>结算期间: {settlement.month}</p>
      </div>
      <div className="pair">
        <section>
          <h3>服务方信息</h3>
          <p>公司: {firm.name}</p>
          <p>结算单号: {settlement.id.slice(0, 12).toUpperCase()}</p>
          <p>开具日期: {formatDate(nowIso())}</p>
        </section>
        <section>
          <h3>品牌方信息</h3>
          <p>品牌: {brand.name}</p>
          <p>类目: {brand.category || '—'}</p>
          <p>平台: {brand.platforms.join('、') || '—'}</p>
          {brand.contactPerson && <p>对接人: {brand.contactPerson}</p>}
        </section>
      </div>
      <FeeTable brand={brand} settlement={settlement} />
      {settlement.reconciliation && (
        <Verification gmv={settlement.gmv} record={settlement.reconciliation} />
      )}
      <div className="pair">
        {['服务方签章', '品牌方确认'].map((party) => (
          <section key={party} className="signature">
            <h3>{party}</h3>
            <p>日期: ____________</p>
          </section>
        ))}
      </div>
      {settlement.notes && <p className="notes">备注: {settlement.notes}</p>}
    </article>
  );
}
