/*
 * Has a calculator on the user's computer work out figures that an answer sent. The parsed
 * calculator and arguments serve both the effect line and the bridge call, so what is announced is
 * what is calculated. The outcome then goes to the card together with the calculator's name.
 */
import { calcArgs } from '#bridge/calculators/args.ts';
import { calculatorOf } from '#bridge/calculators/index.ts';
import { readTypedNumber } from '#bridge/rules/typed-number.ts';
import { member, parseJson, text } from '#page/service/requests/schema.ts';
import { lookUp } from '#page/ui/format/index.ts';
import { CalcResultCard } from '../results/PlainCards.tsx';
import { succeeded } from './define/call.ts';
import { kind } from './define/kind.ts';
import { required } from './define/params.ts';
import { quoted } from './define/quoted.ts';

/** The calculators take "1 万" and "10,000" for nothing at all. "9%" is 0.09 for a share, and 9 for all else. */
function inFigures(calculator: string, name: string, value: unknown): unknown {
  if (typeof value !== 'string') return value;
  // An unknown calculator or input is not a share, so its "9%" is read as 9.
  const isShare = lookUp(calculatorOf(calculator)?.inputs ?? {}, name)?.unit === 'share';
  // Only a missing reading falls through, so a typed 0 stays 0. Text that neither reading
  // understands goes on as it came.
  return (isShare ? undefined : readTypedNumber(value, '%')) ?? readTypedNumber(value) ?? value;
}

export const calculate = kind({
  level: 1,
  icon: '🧮',
  name: '本地计算',
  parse({ params }) {
    const calculator = required(params.text('tool'), 'calculate 操作缺少 tool 参数');
    // What is left are the inputs; the tool's name must not be among them.
    const { tool: _tool, ...values } = params.all;
    const read = Object.entries(values).map(([name, value]) => [
      name,
      inFigures(calculator, name, value),
    ]);
    return { calculator, args: calcArgs(calculator, Object.fromEntries(read)) };
  },
  effects({ calculator }) {
    // A title such as "X计算结果" is cut to "X", as the line below already says 计算.
    const name =
      calculatorOf(calculator)?.title.replace(/(计算|計算)?(结果|結果)$/, '') ?? quoted(calculator);
    return [{ kind: 'read', object: `本地计算 ${name}` }];
  },
  /** The answer, with the name of the calculator that its figures are from. */
  async perform({ calculator, args }, { bridge }) {
    const answer = await succeeded(bridge.runLocalCalc(calculator, args));
    // A call that succeeded can still carry a refusal inside its JSON result, which succeeded()
    // doesn't look into.
    const refusal = member(text, 'error')(parseJson(answer.result));
    if (refusal) throw new Error(refusal);
    return { ...answer, calculator };
  },
  lines: undefined,
  card: (output) => <CalcResultCard output={output} />,
});
