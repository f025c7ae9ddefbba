import { parseCsv } from '#page/files/csv.ts';
import { amountIn } from './amount.ts';
import { isClosed } from './closed.ts';

/** An amount is null when the file doesn't tell it: then no sum with it is known either. */
export interface ErpOrderRow {
  orderId: string;
  brandName: string;
  platform: string;
  /** As it is written in the file. */
  orderDate: string;
  gmv: number | null;
  /** Undefined where the cell is empty: that is no commission, unless all of the month's are. */
  commission: number | null | undefined;
  refundAmount: number | null;
  status: string;
}

/** The last line of many exports, or the line below each shop's orders: it would count them twice. */
const TOTAL = /^(?:本页|当页|当月|本月)?(?:合计|总计|小计|合計|總計|小計)[:：]?$/;

export interface ParsedOrders {
  rows: ErpOrderRow[];
  /** Lines with neither an amount nor a refund above 0. */
  dropped: number;
  /** Orders that were cancelled or closed. */
  closed: number;
  /** Cells of which nobody can tell which amount they mean. */
  unread: string[];
}

/** Throws, with the line, when a quote is never closed. */
export function parseOrderCsv(text: string): ParsedOrders {
  const [head = [], ...lines] = parseCsv(text.trim());
  const names = head.map((name) => name.replaceAll(/[\s_-]+/g, '').toLowerCase());

  /** Reads the first of these columns whose cell is not empty; undefined when the file has none of them. */
  function findColumn(...aliases: string[]) {
    const places = aliases.map((alias) => names.indexOf(alias)).filter((place) => place >= 0);
    if (places.length === 0) return undefined;
    return (cells: string[]): string => {
      for (const place of places) {
        const cell = cells[place]?.trim();
        if (cell) return cell;
      }
      return '';
    };
  }
  const column = (...aliases: string[]) => findColumn(...aliases) ?? (() => '');
  const orderId = column('orderid', '订单号', '订单编号');
  const brandName = column('brand', 'brandname', '品牌');
  const platform = column('platform', '平台');
  const orderDate = column('date', 'orderdate', '日期');
  const gmv = column('gmv', '金额');
  const commission = findColumn('commission', '佣金');
  const refund = findColumn('refund', '退款');
  const status = column('status', 'orderstatus', '状态', '订单状态', '交易状态');

  const unread: string[] = [];
  function read(cell: string): number | null {
    const amount = amountIn(cell);
    if (amount === null) unread.push(cell);
    return amount;
  }

  const all = lines
    .map((cells, index) => ({ cells, orderId: orderId(cells) || `row-${index + 1}` }))
    .filter(({ cells }) => !cells.some((cell) => TOTAL.test(cell.trim())));
  const open = all.filter(({ cells }) => !isClosed(status(cells)));
  const rows = open
    .map(({ cells, orderId: id }): ErpOrderRow => {
      const [sold, earned] = [gmv(cells), commission?.(cells)];
      return {
        orderId: id,
        brandName: brandName(cells),
        platform: platform(cells),
        orderDate: orderDate(cells),
        // Mere words are no sale, such as the head of a second table.
        gmv: read(sold) ?? (/\p{Nd}/u.test(sold) ? null : 0),
        commission: earned === '' ? undefined : earned === undefined ? null : read(earned),
        refundAmount: refund ? read(refund(cells)) : null,
        status: status(cells) || 'paid',
      };
    })
    .filter((row) => row.gmv === null || row.gmv > 0 || (row.refundAmount ?? 0) > 0);
  return { rows, dropped: open.length - rows.length, closed: all.length - open.length, unread };
}
