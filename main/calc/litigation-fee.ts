/*
 * Computes the court fee for a claim from the single band it falls into, and answers with the fee,
 * its half and the band in words.
 */
import type { CalcArgs } from '#bridge/calc.ts';
import type { ResultOf } from '#bridge/calculators/index.ts';
import { num, parseArgs } from './args.ts';
import { bracketOf, cents } from './money.ts';
import { LITIGATION_SEGMENTS } from './rates/litigation.ts';

export function handleCalcLitigationFee(args: CalcArgs): ResultOf<'calc_litigation_fee'> {
  const amount = num(parseArgs<'calc_litigation_fee'>(args).get('amount'));
  if (amount <= 0) return { error: '标的额必须大于 0' };

  const { upTo, fixed, rate, offset } = bracketOf(LITIGATION_SEGMENTS, amount);
  // A fixed fee of 0 means that the rate applies: 200000 × 0.02 + 300 is 4300.
  const fee = fixed || amount * rate + offset;
  const limit = `≤${upTo === Infinity ? '∞' : upTo}元，`;
  return {
    claim_amount: `${amount}`,
    litigation_fee: `${fee}`,
    litigation_fee_half: `${cents(fee / 2)}`,
    formula: `${amount} × 费率 + 偏移`,
    matched_segment: limit + (fixed ? `固定${fixed}元` : `费率${rate}，偏移${offset}`),
    legal_basis: '《诉讼费用交纳办法》第13条',
    note: '简易程序/调解结案减半收取',
  };
}
