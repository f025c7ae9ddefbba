/*
 * Puts the content of a run to an agent, either all of it in one question or each item in its own.
 * Both ways first settle address and prompt, then turn the content into text, leaving out what
 * can't be read. Warnings go to the shared run, and `hasAnswers` is set there once an answer has
 * come, which lets a later step save the answers even if it has to fail.
 */
import * as z from 'zod/mini';
import { errorMessage } from '../../../support/error-message.ts';
import { text } from '../../../readers/requests.ts';
import { checked } from '#main/support/values/checked.ts';
import { maybe } from '#main/support/values/maybe.ts';
import { callAgent, checkedAgent } from '../agent.ts';
import {
  hasFailed,
  hasFields,
  inputOf,
  isParsedFile,
  normalizeToArray,
  serializeForAgent,
  textIn,
} from '../datum.ts';
import { findJson } from './find-json.ts';
import type { Run, StepCall } from './step.ts';

const MOST_AT_ONCE = 3;
const NOTHING = '没有可供分析的内容';

const askParams = z.object({
  agentBaseUrl: text,
  prompt: text,
  outputFormat: text,
  concurrency: maybe(z.number()),
});

/** Where JSON was asked for, it also holds the fields of the answer. */
interface AiItemResult {
  index: number;
  input: unknown;
  answer?: string;
  error?: string;
  success: boolean;
}

/** The step's settings. */
function prepare({ params, run, record }: StepCall) {
  const { agentBaseUrl, prompt, outputFormat, concurrency = 1 } = checked(askParams, params);
  const address = agentBaseUrl || run.agentBaseUrl;
  if (!address) throw new Error(`${record.type} 步骤需要 agentBaseUrl`);
  const baseUrl = checkedAgent(address);
  // The columns belong to the table that went in, not to the answers that replace it.
  run.columns = undefined;
  return {
    ask: (content: string) =>
      callAgent(
        baseUrl,
        `${prompt || '请分析以下内容：'}\n\n---\n${content}`,
        run.agentHeaders,
        run.signal,
      ),
    wantsJson: outputFormat === 'json',
    atOnce: Math.min(Math.max(Math.floor(concurrency), 1), MOST_AT_ONCE),
  };
}

/**
 * The callback runs when the text had to be shortened; `otherwise` names content that has no file
 * name.
 */
const contentOf = (datum: unknown, run: Run, otherwise: string): string =>
  serializeForAgent(datum, (limit, fileName) => {
    const what = fileName ? `「${fileName}」` : otherwise;
    run.warnings.push(`${what}篇幅过长，AI 只处理了前 ${limit} 个字符`);
  });

/** Given nothing, or an error's text, an agent would make something up. */
function whyNotSent(item: unknown): string | undefined {
  if (hasFailed(item)) return textIn(item, 'error') || '未知错误';
  return isParsedFile(item) && !item.text.trim() ? '文件中没有可读取的文字' : undefined;
}

function withoutUnusable(items: unknown[], run: Run): unknown[] {
  const usable = items.filter((item) => !whyNotSent(item));
  if (usable.length === 0) {
    // Ends with the first item's reason, or stands without one if the list was empty.
    throw new Error([NOTHING, ...items.slice(0, 1).map(whyNotSent)].join('：'));
  }
  // What failed was reported by the step that it failed in.
  for (const item of items.filter((one) => whyNotSent(one) && !hasFailed(one))) {
    run.warnings.push(`「${textIn(item, 'fileName')}」未能分析：${whyNotSent(item)}`);
  }
  return usable;
}

export async function stepAiProcess(call: StepCall): Promise<unknown> {
  const { datum, run, record, report } = call;
  const { ask, wantsJson } = prepare(call);
  const content = contentOf(
    Array.isArray(datum) ? withoutUnusable(datum, run) : datum,
    run,
    '全部内容',
  );
  report({ itemProgress: { current: 0, total: 1 } });
  const { answer, data } = await ask(
    `${content}\n---\n\n${wantsJson ? '请以 JSON 格式返回结果。' : ''}`,
  );
  record.itemProgress = { current: 1, total: 1 };
  run.hasAnswers = true;
  // Without usable JSON the plain answer is passed on, so an answer that came is not lost.
  return (wantsJson ? findJson(answer) : undefined) ?? { answer, rawData: data };
}

/** An item that fails stays in the list; the step fails when all of them do. */
export async function stepAiEach(call: StepCall): Promise<AiItemResult[]> {
  const { datum, run, report } = call;
  const { ask, wantsJson, atOnce } = prepare(call);
  const items = normalizeToArray(datum);
  const total = items.length;
  if (total === 0) throw new Error(NOTHING);

  // A failure becomes a result instead of a rejection, so `Promise.all` waits for the whole batch
  // and the other answers in it survive.
  async function askAbout(item: unknown, index: number): Promise<AiItemResult[]> {
    const about = { index, input: inputOf(item) };
    try {
      const reason = whyNotSent(item);
      if (reason) throw new Error(reason);
      const content = contentOf(item, run, `第 ${index + 1} 项`);
      const { answer } = await ask(`第 ${index + 1}/${total} 项：\n${content}\n---`);
      const result = { ...about, answer, success: true };
      // One file may hold several invoices.
      const records = wantsJson ? [findJson(answer)].flat().filter(hasFields) : [];
      // `result` is spread last, so an `index` or `success` among the agent's own fields can't
      // replace ours. A file with two invoices gives two results with the same index.
      return records.length > 0 ? records.map((fields) => ({ ...fields, ...result })) : [result];
    } catch (error) {
      return [{ ...about, error: errorMessage(error), success: false }];
    }
  }

  const results: AiItemResult[] = [];
  report({ itemProgress: { current: 0, total } });
  for (let start = 0; start < total; start += atOnce) {
    const batch = items.slice(start, start + atOnce).map((item, at) => askAbout(item, start + at));
    // `Promise.all` keeps the order of the items, whichever is answered first.
    results.push(...(await Promise.all(batch)).flat());
    // An aborted question has become a mere failed result by now; without this check the loop
    // would go on to the next batch.
    run.signal.throwIfAborted();
    report({ itemProgress: { current: start + batch.length, total } });
  }
  const failed = results.filter(hasFailed);
  if (failed.length === results.length) {
    throw new Error([`全部 ${total} 项都未能完成分析`, results[0]?.error].join('：'));
  }
  run.hasAnswers = true;
  for (const { index, error } of failed) {
    // Looked up by `index`, because the place in `results` shifts as soon as one item gives
    // several records.
    const fileName = textIn(items[index], 'fileName');
    const what = fileName ? `「${fileName}」` : `第 ${index + 1} 项`;
    // What couldn't be read was reported by the step before.
    if (!hasFailed(items[index])) run.warnings.push(`${what}未能分析：${error}`);
  }
  // A failed item gives exactly one result, so this counts items, as `total` does.
  if (failed.length > 0) run.warnings.push(`共 ${total} 项，其中 ${failed.length} 项未能完成分析`);
  return results;
}
