/*
 * Picks a scorer by the score_type flag and hands it the params flag as a parsed object. The
 * scorers and the parser may throw; the caller still gets a record with an error, never an
 * exception from them.
 */
import type { CalcArgs } from '#bridge/calc.ts';
import type { ResultOf } from '#bridge/calculators/index.ts';
import { errorMessage } from '../support/error-message.ts';
import { rowOf } from '../support/values/row-of.ts';
import { parseArgs, str } from './args.ts';
import { calcBODE } from './scores/bode.ts';
import { calcCAT } from './scores/cat.ts';
import { calcCURB65 } from './scores/curb65.ts';
import type { Params } from './scores/items.ts';
import { calcLight } from './scores/light.ts';
import { calcMMRC } from './scores/mmrc.ts';
import { calcSOFA } from './scores/sofa.ts';
import { calcWellsPE } from './scores/wells-pe.ts';

/**
 * The keys are the accepted score_type values and also the list shown when none fits.
 */
const CLINICAL_SCORE_HANDLERS = {
  curb65: calcCURB65,
  cat: calcCAT,
  mmrc: calcMMRC,
  bode: calcBODE,
  wells_pe: calcWellsPE,
  sofa: calcSOFA,
  light: calcLight,
};

function readParams(text: string): Params {
  const params: unknown = JSON.parse(text);
  // Arrays and null are valid JSON and have typeof 'object' too, so each needs its own test.
  if (typeof params !== 'object' || params === null || Array.isArray(params)) {
    throw new Error('应为一个 JSON 对象');
  }
  return params as Params;
}

export function handleCalcClinicalScore(args: CalcArgs): ResultOf<'calc_clinical_score'> {
  const flags = parseArgs<'calc_clinical_score'>(args);
  const type = str(flags.get('score_type'));
  const scorer = rowOf(CLINICAL_SCORE_HANDLERS, type);
  if (!scorer) {
    const known = Object.keys(CLINICAL_SCORE_HANDLERS).join(', ');
    return { error: `不支持的评分类型: ${type}，可选: ${known}` };
  }
  try {
    // Without params a scorer gets an empty object and decides itself whether that means 0 or
    // missing values.
    return scorer(readParams(str(flags.get('params'), '{}')));
  } catch (error) {
    return { error: `无效的 JSON 参数: ${errorMessage(error)}` };
  }
}
