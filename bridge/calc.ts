import { call, later } from './contract.ts';

export const calcRows = {
  runLocalCalc: later(call('calc:run')<(scriptName: string, args: string[]) => unknown>()),
};
