import {
  addCell,
  amountIn,
  dollarsOf,
  holdsAmounts,
  noCells,
  saysNoAmount,
  withoutDollars,
} from '../../../docgen/shared/amounts.ts';
import { listed } from './listed.ts';
import { eachRow, type Row } from './rows.ts';

/**
 * Amounts that are texts become numbers, or Excel's sum would leave them out without a word. Answers with what else has to
 * be known about such columns.
 */
export async function readAmounts(rows: Row[], names: string[]): Promise<string[]> {
  const all = names.map((name) => ({ name, cells: noCells() }));
  await eachRow(rows, (row) => {
    for (const { name, cells } of all) addCell(cells, row[name], name);
  });
  const columns = all
    .filter(({ name, cells }) => cells.texts > 0 && holdsAmounts(name, cells))
    .map(({ name, cells }) => ({ name, dollars: dollarsOf(cells), left: new Set<string>() }));
  await eachRow(rows, (row) => {
    for (const { name, dollars, left } of columns) {
      const text = row[name];
      if (typeof text !== 'string' || saysNoAmount(text)) continue;
      const amount = amountIn(dollars ? withoutDollars(text) : text, name);
      if (amount === undefined) left.add(text);
      else row[name] = amount;
    }
  });
  return columns.flatMap(({ name, dollars, left }) => [
    ...(dollars ? [`「${name}」列的金额均以 ${dollars} 计`] : []),
    ...(left.size > 0
      ? [
          `「${name}」列中有不能直接相加的内容，已保留为文字，求和时不会计入：${listed([...left], '种')}`,
        ]
      : []),
  ]);
}
