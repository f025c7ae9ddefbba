/*
 * Runs a tool's calculation on this machine or through the service, and records what succeeds.
 * Both ways take the same input and give the same kind of result, with its source and duration, so
 * one loop can try them in either order. The local way may give nothing at all, which lets the
 * loop go on without a failure to tell. Errors of the service become texts for the user instead of
 * exceptions.
 */
import { inputArgs } from '#bridge/calculators/args.ts';
import { calculatorOf } from '#bridge/calculators/index.ts';
import { useConnectivityStore } from '#page/session/connectivity.ts';
import { askBackEnd } from '#page/service/bridge.ts';
import { isTimeout, refusalOf, refusalText, ServiceError } from '#page/service/errors.ts';
import { makeLocalId } from '#page/service/local-id.ts';
import { requestJson } from '#page/service/requests/request.ts';
import { anything, isRecord, parseJson } from '#page/service/requests/schema.ts';
import type { ToolDefinition, ToolField } from '#page/solutions/tool-records.ts';
import type { ToolRunInput } from '../tool.ts';

export type ResultData = Record<string, unknown>;

type Outcome = { success: true; data: ResultData } | { success: false; error: string };
export type ToolRunResult = Outcome & { source: 'local' | 'remote'; durationMs: number };

const failed = (error: string): Outcome => ({ success: false, error });

/**
 * The calculator prints text. Text that is no JSON record is kept whole under "result"; a record
 * with a non-empty "error" text is a refusal, although the calculator itself ran.
 */
function readResult(text: string): Outcome {
  const data = parseJson(text);
  if (!isRecord(data)) return { success: true, data: { result: text } };
  const { error } = data;
  return typeof error === 'string' && error ? failed(error) : { success: true, data };
}

/** Nothing when this machine has no answer; a calculator's refusal is one. */
export async function runCalcLocally(
  { localScript }: ToolDefinition,
  input: ToolRunInput,
): Promise<ToolRunResult | undefined> {
  if (!localScript) return undefined;
  const start = performance.now();
  const answer = await askBackEnd((bridge) =>
    bridge.runLocalCalc(localScript, inputArgs(localScript, input)),
  );
  // Here the calculator could not run or printed nothing. Its error text is dropped, since the
  // service may still answer.
  if (!answer?.success || !answer.result) return undefined;
  return { ...readResult(answer.result), source: 'local', durationMs: performance.now() - start };
}

function failureText(error: unknown, fields: ToolField[]): string {
  if (error instanceof ServiceError) {
    // These messages are shown as they are: below 300 there is no error status worth naming, and a
    // 401 is about signing in, not about the input.
    if (error.status < 300 || error.status === 401) return error.message;
    const text = `服务器错误 (${error.status})`;
    // What is wrong with the input the service says itself, but it knows the fields by their keys.
    const labels = new Map(fields.map(({ key, label }) => [key, `「${label}」`]));
    // Replaces whole words that are field keys: "amount 太大" becomes "「标的额（元）」 太大". \w matches no
    // Chinese characters, so the text around a key stays.
    const reason = refusalOf(error)?.replace(/\w+/g, (word) => labels.get(word) ?? word);
    return reason ? `${text}：${reason}` : text;
  }
  return isTimeout(error) ? '请求超时' : '网络错误';
}

async function requestResult(tool: ToolDefinition, input: ToolRunInput): Promise<Outcome> {
  try {
    const data = await requestJson(tool.apiPath, anything, {
      body: input,
      timeoutMs: tool.id === 'pellan-os-signal' ? 60_000 : 15_000,
      allowUnsuccessful: true,
      refused: '服务器错误',
    });
    if (!isRecord(data)) return failed('计算失败');
    // A refusal can also come with a good status, so the body is asked too. Only false itself
    // counts; a body without the field is a result.
    if (data['success'] === false) return failed(refusalText(data) ?? '计算失败');
    return { success: true, data };
  } catch (error) {
    return failed(failureText(error, tool.fields ?? []));
  }
}

export async function runCalcRemotely(
  tool: ToolDefinition,
  input: ToolRunInput,
): Promise<ToolRunResult> {
  const start = performance.now();
  const outcome = await requestResult(tool, input);
  return { ...outcome, source: 'remote', durationMs: performance.now() - start };
}

/**
 * Takes successful results only, which its type enforces. Input and output are stored as JSON
 * texts.
 */
const saveCalcHistory = (
  solutionId: string,
  toolId: string,
  input: ToolRunInput,
  { source, data }: ToolRunResult & { success: true },
): Promise<void> =>
  askBackEnd((bridge) =>
    bridge.db.calc.add({
      id: makeLocalId('calc_'),
      solutionId,
      toolId,
      inputJson: JSON.stringify(input),
      outputJson: JSON.stringify(data),
      confidence: source === 'local' ? 1 : 0.95,
      source,
    }),
  );

/** Where this machine's calculator leaves something out. */
const serviceKnowsMore = ({ localScript }: ToolDefinition): boolean =>
  calculatorOf(localScript)?.leavesOut !== undefined &&
  useConnectivityStore.getState().mode === 'online';

/** This machine answers first, the service when that gives no result. */
export async function runCalcTool(
  tool: ToolDefinition,
  input: ToolRunInput,
  solutionId: string,
): Promise<ToolRunResult> {
  // The order matters: the first success ends the loop, and the first failure is the one that is
  // told if none succeeds.
  const ways = [runCalcLocally, runCalcRemotely];
  if (serviceKnowsMore(tool)) ways.reverse();
  let failure: ToolRunResult | undefined;
  for (const way of ways) {
    const result = await way(tool, input);
    if (result?.success) {
      await saveCalcHistory(solutionId, tool.id, input, result);
      return result;
    }
    // A calculator's refusal says more than a service that can't be reached.
    failure ??= result;
  }
  return failure ?? { ...failed('计算失败'), source: 'local', durationMs: 0 };
}
