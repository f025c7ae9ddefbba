/*
 * Interprets lung function values: a ventilation pattern from two yes-or-no findings, then a
 * stage, a diffusion grade and a bronchodilator response where their values were given. Values
 * that were not given lead to null.
 */
import type { CalcArgs } from '#bridge/calc.ts';
import type { FlagOf, ResultOf } from '#bridge/calculators/index.ts';
import { num, parseArgs } from './args.ts';
import { round, settled } from './money.ts';
import { below } from './scores/items.ts';

const PATTERNS = {
  mixed: '混合型通气障碍：同时存在阻塞与限制',
  obstructive: '阻塞性通气障碍，提示 COPD/哮喘等',
  restrictive: '限制性通气障碍，提示间质病、胸廓畸形等',
  normal: '肺功能大致正常',
};

/**
 * This list and the next are indexed by the number of limits a value lies below: 49 is under 80
 * and 50, so GOLD3.
 */
const GOLD = ['GOLD1', 'GOLD2', 'GOLD3', 'GOLD4'];
const DLCO = ['normal', 'mild_reduction', 'moderate_reduction', 'severe_reduction'];

function patternOf(obstructed: boolean, reduced: boolean): keyof typeof PATTERNS {
  if (obstructed) return reduced ? 'mixed' : 'obstructive';
  return reduced ? 'restrictive' : 'normal';
}

function bronchodilatorResponse(before: number, after: number): object {
  // Litres become millilitres; settling keeps 1.7 - 1.5 at a full 200.
  const gain = settled((after - before) * 1000);
  // Millilitres over litres, divided by 10, is a percentage: 300 / 2 / 10 is 15. Both thresholds
  // must be met.
  const percent = settled(gain / before / 10);
  return {
    positive: gain >= 200 && percent >= 12,
    absolute_increase_ml: round(gain, 1),
    percent_increase: round(percent, 1),
  };
}

export function handleCalcPFT(args: CalcArgs): ResultOf<'calc_pft'> {
  const flags = parseArgs<'calc_pft'>(args);
  // A negative value becomes 0 and so counts as not given.
  const read = (flag: FlagOf<'calc_pft'>): number => Math.max(num(flags.get(flag)), 0);
  const fev1 = read('fev1');
  const fvc = read('fvc');
  const fvcPercent = read('fvc_percent');
  // An empty field arrives as 0; reading that as a measurement would make up an illness.
  if (!fev1 || !fvc || !fvcPercent) {
    return { error: '请填写 FEV1、FVC（升）和 FVC 占预计值百分比，均须大于 0' };
  }

  // Settled first, because a ratio of exactly 0.7 is not obstructed.
  const ratio = settled(fev1 / fvc);
  const pattern = patternOf(ratio < 0.7, fvcPercent < 80);
  const fev1Percent = read('fev1_percent');
  const dlco = read('dlco_percent');
  const after = read('post_bd_fev1');
  return {
    pattern,
    gold_stage:
      pattern === 'obstructive' && fev1Percent ? GOLD[below(fev1Percent, [80, 50, 30])] : null,
    dlco_grade: dlco ? DLCO[below(dlco, [80, 60, 40])] : null,
    bd_response: after ? bronchodilatorResponse(fev1, after) : null,
    interpretation: PATTERNS[pattern],
    fev1_fvc_ratio: round(ratio, 3),
  };
}
