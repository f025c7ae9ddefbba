import { withRemark } from '#main/intelligence/offline/calculation/result-text.ts';
import { metaIntent } from '#main/intelligence/offline/classify.ts';
import type { Context } from '#main/intelligence/offline/known.ts';
import { isTraditional } from '#main/support/values/simplified.ts';
import { knownHere } from './known-here.ts';
import { order } from './scenes/actions/orders.ts';
import { attachments, designerHint, generalAnswer, greeting } from './scenes/general.ts';
import { examples } from './scenes/index.ts';
import { invoiceFields } from './scenes/invoice.ts';
import type { LocalAction, Scene, Source, Team, WorkflowSuggestion } from './scenes/scene.ts';

export interface Answer {
  text: string;
  team?: Team;
  /** What follows the text, under the names of the protocol. */
  extras: {
    sources?: Source[];
    confidence?: number;
    workflow_suggestion?: WorkflowSuggestion;
    workflow_instance?: object;
    local_actions?: LocalAction[];
  };
}

export const NOTE = '\n\n> 演示数据：由本机服务生成，用于体验和测试，不构成专业意见。';
export const NOTE_HK = '\n\n> 示範資料：由本機服務產生，用於體驗及測試，不構成專業意見。';

/** The answer to a question, which may complete one of those before it; with `length`, filled up to that many characters. */
export function answerTo(
  kind: string,
  question: string,
  { length = 0, ...context }: Context & { length?: number } = {},
): Answer {
  const scene =
    invoiceFields(question) ??
    attachments(question) ??
    order(question, context) ??
    greeting(kind, question) ??
    designerHint(question) ??
    example(question) ??
    known(question, context) ??
    generalAnswer(
      kind,
      question,
      examples.find((one) => one.kind === kind),
    );
  const note = scene.note ?? (scene.traditional ? NOTE_HK : NOTE);
  return {
    text: fill(scene.text, length - note.length) + note,
    ...(scene.team && { team: scene.team }),
    extras: {
      ...(scene.sources && { sources: scene.sources }),
      ...(scene.confidence !== undefined && { confidence: scene.confidence }),
      ...(scene.workflow && { workflow_suggestion: scene.workflow }),
      ...(scene.actions && { local_actions: scene.actions }),
    },
  };
}

/** However it is punctuated, and with 元 or without. */
const plain = (question: string): string => question.replaceAll(/[\s\p{P}元]/gu, '');

/** Only for its own question: to any other, its figures would be somebody else's. */
function example(question: string): Scene | undefined {
  const found = examples.find((one) => plain(one.question) === plain(question));
  if (!found) return undefined;
  const heading = `**以下是一个固定的示例，不是按你的情况作答。** 示例的问题：${found.question}`;
  return { ...found, text: `${heading}\n\n${found.text}` };
}

const KNOWN_HERE = '由本机按现行规定作答，没有经过在线专家。';
const KNOWN_HERE_HK = '由本機按現行規定作答，沒有經過線上專家。';

/** What the program calculates or knows by itself, on the user's own figures. */
function known(question: string, context: Context): Scene | undefined {
  const answer = knownHere(metaIntent(question)?.rest || question, context);
  if (!answer) return undefined;
  const { text, confidence, source } = answer;
  const remark = isTraditional(text) ? KNOWN_HERE_HK : KNOWN_HERE;
  return {
    text,
    note: withRemark(text, remark).slice(text.length),
    // What only asks for a figure is neither sure nor unsure.
    ...(source !== 'pattern' && { confidence }),
  };
}

/** Adds the examples, chapter after chapter. */
function fill(text: string, length: number): string {
  if (text.length >= length) return text;
  let filled = text;
  for (let i = 0; filled.length < length; i++) {
    filled += `\n\n---\n\n## 附录 ${i + 1}\n\n${examples[i % examples.length]!.text}`;
  }
  return filled.slice(0, length);
}
