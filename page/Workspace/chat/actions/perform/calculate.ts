import type { CalcArgs } from '#bridge/calc.ts';
import { member, parseJson, text } from '#page/service/requests/schema.ts';
import { required, succeeded, type ActionCall } from './call.ts';

/** A switch is on by standing alone: with "true" behind it, a calculator would leave it off. */
const flagsOf = (values: Record<string, unknown>): CalcArgs =>
  Object.entries(values).flatMap(([name, value]) => {
    if (value === undefined || value === null || value === '' || value === false) return [];
    if (value === true) return [`--${name}`];
    return [`--${name}`, typeof value === 'string' ? value : JSON.stringify(value)];
  });

/** The VAT calculator takes its first argument for the kind of calculation, whatever that is. */
function vatArgs({ mode, ...values }: Record<string, unknown>): CalcArgs {
  const small = 'revenue' in values ? 'small' : 'surcharge';
  return [text(mode) || ('output-amount' in values ? 'general' : small), ...flagsOf(values)];
}

export async function calculate({ bridge, params }: ActionCall) {
  const tool = required(params.text('tool'), 'calculate 操作缺少 tool 参数');
  const { tool: _tool, ...values } = params.all;
  const answer = await succeeded(
    bridge.runLocalCalc(tool, tool === 'calc_vat' ? vatArgs(values) : flagsOf(values)),
  );
  const refusal = member(text, 'error')(parseJson(answer.result));
  if (refusal) throw new Error(refusal);
  return answer;
}
