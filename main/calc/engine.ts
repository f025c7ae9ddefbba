/*
 * Runs a calculator picked by name and puts its outcome into one kind of answer. The name selects
 * a handler from a table typed by calculator name, the arguments are first adapted for that
 * calculator, and the handler's record goes back as indented JSON text. Input that a handler
 * refuses still counts as a successful run, with the `error` field inside the JSON; `success:
 * false` stands for an unknown name or an exception.
 */
import type { CalcArgs, CalcRunResult } from '#bridge/calc.ts';
import type { CalculatorName, ResultOf } from '#bridge/calculators/index.ts';
import { withFormWords } from './args.ts';
import { errorMessage } from '../support/error-message.ts';
import { rowOf } from '../support/values/row-of.ts';
import { handleCalcClinicalScore } from './clinical-score.ts';
import { handleCalcCostEstimate } from './cost-estimate.ts';
import { handleCalcCostFee } from './cost-fee.ts';
import { handleCalcCostTax } from './cost-tax.ts';
import { handleCalcIIT } from './income-tax.ts';
import { handleCalcLaborCompensation } from './labor-compensation.ts';
import { handleCalcLitigationFee } from './litigation-fee.ts';
import { handleCalcPFT } from './lung-function.ts';
import { handleCalcStatute } from './statute.ts';
import { handleCalcVAT } from './vat.ts';
import { handleCalcVentilator } from './ventilator.ts';

/** A calculator answers its result, or a record with the field `error` when it refuses the input. */
const HANDLERS: { readonly [Name in CalculatorName]: (args: CalcArgs) => ResultOf<Name> } = {
  calc_iit: handleCalcIIT,
  calc_vat: handleCalcVAT,
  // Passes `args` alone, so the handler's second parameter, the current time, keeps its default.
  calc_labor_compensation: (args) => handleCalcLaborCompensation(args),
  calc_litigation_fee: handleCalcLitigationFee,
  calc_statute: (args) => handleCalcStatute(args),
  calc_cost_estimate: handleCalcCostEstimate,
  calc_cost_fee: handleCalcCostFee,
  calc_cost_tax: handleCalcCostTax,
  calc_clinical_score: handleCalcClinicalScore,
  calc_pft: handleCalcPFT,
  calc_ventilator: handleCalcVentilator,
};

export const getAvailableCalcs = (): string[] => Object.keys(HANDLERS);

export function runCalc(scriptName: string, args: CalcArgs): CalcRunResult {
  const handler = rowOf(HANDLERS, scriptName);
  if (!handler) return { success: false, error: `未知的计算器: ${scriptName}` };
  try {
    // The cast holds because the lookup above has found this name. Inside the `try`, a failure
    // while adapting the arguments is also answered, not thrown.
    const flags = withFormWords(scriptName as CalculatorName, args);
    return { success: true, result: JSON.stringify(handler(flags), null, 2) };
  } catch (error) {
    return { success: false, error: errorMessage(error) };
  }
}
