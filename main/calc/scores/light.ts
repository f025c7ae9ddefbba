/*
 * Tells an exudate from a transudate by two pleural-to-serum ratios and a limit on pleural LDH. A
 * missing measurement reads as 0, which can only keep a criterion from being met, so partial data
 * may prove an exudate but never a transudate.
 */
import { round, settled } from '../money.ts';
import { item, type Params, type ScoreResult } from './items.ts';

/**
 * Without a serum value the ratio is 0 rather than Infinity, so it meets no criterion.
 */
const ratio = (pleural: number, serum: number): number =>
  serum > 0 ? settled(pleural / serum) : 0;

export function calcLight(params: Params): ScoreResult {
  const [protein, serumProtein, ldh, serumLdh] = [
    item(params, 'pleural_protein'),
    item(params, 'serum_protein'),
    item(params, 'pleural_ldh'),
    item(params, 'serum_ldh'),
  ];
  const proteinRatio = ratio(protein, serumProtein);
  const ldhRatio = ratio(ldh, serumLdh);
  // Two thirds without a division: at 200, an LDH of 134 passes (402 > 400), 133 doesn't.
  const aboveLimit = ldh * 3 > item(params, 'serum_ldh_upper_normal', 200) * 2;
  const exudate = proteinRatio > 0.5 || ldhRatio > 0.6 || aboveLimit;
  // One criterion is enough for an exudate, a transudate has to fail all three.
  if (!exudate && Math.min(protein, serumProtein, ldh, serumLdh) <= 0) {
    throw new Error(
      '缺少数值，不能判为漏出液: 需要胸水与血清的蛋白和 LDH（pleural_protein, serum_protein, pleural_ldh, serum_ldh）',
    );
  }
  return {
    score: null,
    risk_level: exudate ? 'exudate' : 'transudate',
    interpretation: exudate ? '渗出液（Light 标准：满足 ≥1 项）' : '漏出液（Light 标准均不符合）',
    recommendations: exudate
      ? '需进一步病因学检查（感染、恶性肿瘤、结缔组织病等）'
      : '考虑心衰、肝硬化、肾病综合征等',
    breakdown: {
      protein_ratio: round(proteinRatio, 3),
      ldh_ratio: round(ldhRatio, 3),
      pleural_ldh_gt_2_3_upper: aboveLimit,
    },
  };
}
