import { calcRows, type CalcRunResult } from '#bridge/calc.ts';
import { registerChannels } from '../platform/register.ts';
import { getAvailableCalcs, runCalc } from './engine.ts';

const refused = (error: string): CalcRunResult => ({ success: false, error });

/** What comes over the bridge may be anything, whatever its type says. */
function runFromPage(scriptName: unknown, args: unknown): CalcRunResult {
  if (typeof scriptName !== 'string' || !scriptName) return refused('无效的计算器名称');
  const known = getAvailableCalcs();
  if (!known.includes(scriptName)) {
    return refused(`计算器不在白名单中: ${scriptName}，可用: ${known.join(', ')}`);
  }
  if (!Array.isArray(args) || !args.every((arg) => typeof arg === 'string')) {
    return refused('参数必须为字符串数组');
  }
  return runCalc(scriptName, args);
}

export const setupLocalCalcIPC = () =>
  registerChannels(calcRows, {
    'calc:run': runFromPage,
    'calc:available': getAvailableCalcs,
    // The calculators need no interpreter and no other program.
    'calc:pythonAvailable': () => true,
  });
