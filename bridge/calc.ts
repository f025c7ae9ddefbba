import { call } from './contract.ts';

/** Flags and their values: `['--amount', '500000']`. */
export type CalcArgs = string[];

/** `result` is the calculator's record as JSON text; a refusal is a record whose field `error` says why. */
export type CalcRunResult = { success: true; result: string } | { success: false; error: string };

export const calcRows = {
  runLocalCalc: call('calc:run')<(scriptName: string, args: CalcArgs) => CalcRunResult>(),
  calc: {
    available: call('calc:available')<() => string[]>(),
    pythonAvailable: call('calc:pythonAvailable')<() => boolean>(),
  },
};
