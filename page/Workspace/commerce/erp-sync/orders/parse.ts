import { readTypedNumber } from '#bridge/typed-number.ts';
import { parseCsv } from '#page/files/csv.ts';
import { LARGEST_AMOUNT } from '../../ledger/money.ts';

export interface ErpOrderRow {
  orderId: string;
  brandName: string;
  platform: string;
  /** As it is written in the file. */
  orderDate: string;
  gmv: number;
  commission: number;
  refundAmount: number;
  status: string;
}

export interface ParsedOrders {
  rows: ErpOrderRow[];
  /** Lines with neither an amount nor a refund above 0. */
  dropped: number;
  /** Cells that count as 0 because nobody can tell which amount they mean. */
  unread: string[];
}

/** How a table says that there is no amount. */
const NOTHING = /^[-–—/]*$/;

/** Throws, with the line, when a quote is never closed. */
export function parseOrderCsv(text: string): ParsedOrders {
  const [head = [], ...lines] = parseCsv(text.trim());
  const names = head.map((name) => name.trim().toLowerCase());

  /** Reads the first of these columns whose cell is not empty. */
  function column(...aliases: string[]) {
    const places = aliases.map((alias) => names.indexOf(alias)).filter((place) => place >= 0);
    return (cells: string[]): string => {
      for (const place of places) {
        const cell = cells[place]?.trim();
        if (cell) return cell;
      }
      return '';
    };
  }
  const orderId = column('orderid', 'order_id', '订单号');
  const brandName = column('brand', 'brandname', '品牌');
  const platform = column('platform', '平台');
  const orderDate = column('date', 'orderdate', '日期');
  const gmv = column('gmv', '金额');
  const commission = column('commission', '佣金');
  const refund = column('refund', '退款');
  const status = column('status');

  const unread: string[] = [];
  function amountIn(cell: string): number {
    const amount = NOTHING.test(cell) ? 0 : readTypedNumber(cell, '元');
    if (amount !== undefined && Math.abs(amount) <= LARGEST_AMOUNT) return amount;
    unread.push(cell);
    return 0;
  }

  const rows = lines
    .map((cells, index) => ({
      orderId: orderId(cells) || `row-${index + 1}`,
      brandName: brandName(cells),
      platform: platform(cells),
      orderDate: orderDate(cells),
      gmv: amountIn(gmv(cells)),
      commission: amountIn(commission(cells)),
      refundAmount: amountIn(refund(cells)),
      status: status(cells) || 'paid',
    }))
    .filter((row) => row.gmv > 0 || row.refundAmount > 0);
  return { rows, dropped: lines.length - rows.length, unread };
}
