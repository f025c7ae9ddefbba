import { ServiceError } from '#page/service/errors.ts';
import { isRecord, member, text } from '#page/service/requests/schema.ts';
import { isDone, type WorkflowStepResult } from '../records.ts';

const ANSWER_SEPARATOR = '\n\n---\n\n';

export const mergeDoneAnswers = (records: WorkflowStepResult[]): string | undefined =>
  records
    .filter(isDone)
    .flatMap(({ answer }) => answer || [])
    .join(ANSWER_SEPARATOR) || undefined;

const answerField = member(text, 'answer', 'text', 'content');

/** A reply with status 200 can still be a refusal, such as a used-up quota, or hold nothing at all. */
function isNoAnswer(reply: unknown): boolean {
  if (typeof reply !== 'object' || reply === null) return !reply;
  if (Object.values(reply).every((value) => (value ?? '') === '')) return true;
  if (!isRecord(reply)) return false;
  const { success, error } = reply;
  return success === false || (Boolean(error) && success !== true && !answerField(reply));
}

/** A 2xx reply in which no answer was found. Only a refusal has words for the user. */
export const withoutAnswer = (reply: unknown): ServiceError =>
  new ServiceError('服务没有给出结果', 200, isNoAnswer(reply) ? reply : undefined);

/** The text that a reply calls its answer. */
export const namedAnswer = (reply: unknown): string | undefined =>
  (!isNoAnswer(reply) && answerField(reply)) || undefined;

/** An agent may also answer with data: then that is the answer. */
export function agentAnswer(reply: unknown): string | undefined {
  if (isNoAnswer(reply)) return undefined;
  return typeof reply === 'string' ? reply : answerField(reply) || JSON.stringify(reply);
}

const indented = (value: unknown): string => JSON.stringify(value, null, 2);

function dataText(data: Record<string, unknown>): string {
  const { report, summary, analysis, scores, indicators } = data;
  const written = report ?? summary ?? analysis;
  if (typeof written === 'string' && written) return written;
  const [signal, risk, advice] = [data['signal'], data['risk_on_off'], data['recommendation']].map(
    text,
  );
  if (!signal && !scores && !indicators) return indented(data);
  const sections = [
    signal && `## 宏观信号: ${signal}`,
    scores && `## 评分\n${indented(scores)}`,
    risk && `## Risk-On/Off: ${risk}`,
    advice && `## 建议\n${advice}`,
    indicators && `## 指标\n${indented(indicators)}`,
  ];
  return sections.filter(Boolean).join('\n\n');
}

/** Markdown from whatever a scenario's own endpoint sent. */
export function extractAnswerText(reply: unknown): string | undefined {
  if (isNoAnswer(reply)) return undefined;
  if (typeof reply === 'string') return reply;
  if (typeof reply !== 'object') return undefined;
  const named = answerField(reply);
  if (named) return named;
  const data = isRecord(reply) && reply['success'] === true && reply['data'];
  if (isRecord(data)) return dataText(data);
  return indented(Array.isArray(data) ? data : reply);
}
