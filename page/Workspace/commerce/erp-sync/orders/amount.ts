import { readTypedNumber } from '#bridge/rules/typed-number.ts';
import { LARGEST_AMOUNT } from '../../ledger/money.ts';

/** How a table says that there is no amount. */
const NOTHING = /^(?:[-–—/]*|无)$/;

/** A number with a remark behind it: 128.5（含运费）, 99.00/件. */
const REMARKED = /^(\P{Nd}*\p{Nd}(?:[\p{Nd}.,，．]*\p{Nd})?)(.*)$/su;

/** These make it another amount than the number says: 100-200, 3万多, 5%, 12 USD. */
const CHANGES_IT =
  /\p{Nd}|[万萬亿億%％‰$€£]|^\s*(?:[十百千拾佰仟]|[kw](?![a-z]))|[美港欧日]元|美金|港币|英镑|usd|hkd|eur|gbp|jpy/iu;

function remarkedAmount(cell: string): number | undefined {
  const [, number = '', remark = ''] = REMARKED.exec(cell) ?? [];
  return CHANGES_IT.test(remark) ? undefined : readTypedNumber(number, '元');
}

/** In yuan; null when nobody can tell which amount the cell means. */
export function amountIn(cell: string): number | null {
  if (NOTHING.test(cell)) return 0;
  const amount = readTypedNumber(cell, '元') ?? remarkedAmount(cell);
  return amount !== undefined && Math.abs(amount) <= LARGEST_AMOUNT ? amount : null;
}
