/*
 * Offers the calculators over the bridge. Name and flags are checked before runCalc sees them, and
 * a refusal has the shape of a failed run, so callers handle one kind of answer.
 */
import { calcRows, type CalcRunResult } from '#bridge/calc.ts';
import { noArgs, registerChannels, withArgs } from '../platform/register.ts';
import { isText, listOf, withMessage } from '../support/values/checked.ts';
import { getAvailableCalcs, runCalc } from './engine.ts';

/**
 * Empty or non-text names get the general message, as there is nothing useful to quote.
 */
const isCalculator = withMessage(
  (name): name is string => isText(name) && getAvailableCalcs().includes(name),
  (name) =>
    isText(name) && name !== ''
      ? `计算器不在白名单中: ${name}，可用: ${getAvailableCalcs().join(', ')}`
      : '无效的计算器名称',
);
const isFlags = withMessage(listOf(isText), '参数必须为字符串数组');

const refused = (error: string): CalcRunResult => ({ success: false, error });

export const setupLocalCalcIPC = () =>
  registerChannels(calcRows, {
    'calc:run': withArgs([isCalculator, isFlags], runCalc, refused),
    'calc:available': noArgs(getAvailableCalcs),
    // The calculators need no interpreter and no other program.
    'calc:pythonAvailable': noArgs(() => true),
  });
