import { calcArgs } from '#bridge/calculators/args.ts';
import { member, parseJson, text } from '#page/service/requests/schema.ts';
import { required, succeeded, type ActionCall } from './call.ts';

/** The answer, with the name of the calculator that its figures are from. */
export async function calculate({ bridge, params }: ActionCall) {
  const calculator = required(params.text('tool'), 'calculate 操作缺少 tool 参数');
  const { tool: _tool, ...values } = params.all;
  const answer = await succeeded(bridge.runLocalCalc(calculator, calcArgs(calculator, values)));
  const refusal = member(text, 'error')(parseJson(answer.result));
  if (refusal) throw new Error(refusal);
  return { ...answer, calculator };
}
