/*
 * Finds a settlement table inside the text of an attached file and reckons the commission of each
 * usable row. A heading line fixes where the columns are, the rows below it are turned into net
 * sales, rate and commission, and the answer lists them with their totals.
 */
import { cents, percent, yuan } from '#local-service/chat/facts.ts';
import { prose, type Scene } from '#local-service/chat/scene.ts';

/** How the columns are usually headed. */
const COLUMNS = {
  sold: /gmv|成交|销售额|支付金额/i,
  refund: /退款|退货/,
  rate: /佣金|费率|扣点/,
};

/**
 * A cell begins at the start of the line or after a comma or tab; one in quotes may hold commas,
 * so "612,800.50" stays whole.
 */
const cellsOf = (line: string) =>
  Array.from(line.matchAll(/(?:^|[,\t])(?:"([^"]*)"|([^,\t]*))/g), ([, quoted, plain]) =>
    (quoted ?? plain ?? '').trim(),
  );

/**
 * A missing or blank cell gives 0; other words give NaN, which fails the checks for positive
 * numbers below.
 */
const numberIn = (cell = '') => Number(cell.replace(/[¥￥,\s%]/g, '') || 0);

/** "8%", "8" and "0.08" are the same rate. */
const rateIn = (cell = '') => (numberIn(cell) < 1 ? numberIn(cell) : numberIn(cell) / 100);

interface Row {
  name: string;
  net: number;
  rate: number;
  due: number;
}

/** The brands of an attached sheet with what each of them owes. */
function rowsIn(text: string): Row[] {
  const lines = text.split(/\r?\n/);
  const top = lines.findIndex((line) => COLUMNS.sold.test(line) && COLUMNS.rate.test(line));
  const heads = cellsOf(lines[top] ?? '');
  const place = (column: RegExp) => heads.findIndex((head) => column.test(head));
  const [sold, refund, rate] = [place(COLUMNS.sold), place(COLUMNS.refund), place(COLUMNS.rate)];
  // Sales and rate each need a column to their left, since the name is built from the cells before
  // both. A refund column may be absent.
  if (top < 0 || sold < 1 || rate < 1) return [];
  return lines.slice(top + 1).flatMap((line) => {
    const cells = cellsOf(line);
    const gross = numberIn(cells[sold]);
    // Written as a negated comparison so that NaN is dropped too, along with blank lines and
    // totals that carry no rate.
    if (!(gross > 0) || !(rateIn(cells[rate]) > 0)) return [];
    // A heading with 率 means the cell is a share of the sales, not a sum of money.
    const returned = heads[refund]?.includes('率')
      ? gross * rateIn(cells[refund])
      : numberIn(cells[refund]);
    const net = cents(gross - (refund < 0 ? 0 : returned));
    const share = rateIn(cells[rate]);
    const name = cells.slice(0, Math.min(sold, rate)).join(' ').replaceAll('|', ' ');
    return [{ name, net, rate: share, due: cents(net * share) }];
  });
}

const sum = (rows: Row[], figure: 'net' | 'due') =>
  yuan(cents(rows.reduce((total, row) => total + row[figure], 0)));

/** Reckons the commission of every row of an attached settlement. */
export const settlementSheet: Scene = {
  kinds: [],
  words: '',
  fits: (typed) => typed.includes('自动识别的文件内容') && rowsIn(typed).length > 0,
  answer({ text, own = text }) {
    const rows = rowsIn(own);
    return prose`**${rows.length} 行合计应收佣金 ${sum(rows, 'due')}。** 佣金按扣掉退款的成交额计算。

| 品牌 | 净成交 | 佣金率 | 应收佣金 |
|---|---:|---:|---:|
${rows.map(({ name, net, rate, due }) => `| ${name} | ${yuan(net)} | ${percent(rate)} | ${yuan(due)} |`).join('\n')}
| **合计** | **${sum(rows, 'net')}** | | **${sum(rows, 'due')}** |

开票前再看两处：跨月退款有没有重复扣，平台券是不是由平台承担。有保底的品牌，佣金低于保底的按保底收。`;
  },
  confidence: 0.9,
};
