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

/** The answer to a question; with `length`, filled up to that many characters. */
export function answerTo(kind: string, question: string, length = 0): Answer {
  const scene =
    invoiceFields(question) ??
    attachments(question) ??
    order(question) ??
    greeting(kind, question) ??
    designerHint(question) ??
    exampleOrGeneral(kind, question);
  const note = scene.traditional ? NOTE_HK : NOTE;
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

function exampleOrGeneral(kind: string, question: string): Scene {
  const example = examples.find((one) => one.kind === kind);
  if (!example?.words.some((word) => question.toLowerCase().includes(word))) {
    return generalAnswer(kind, question, example);
  }
  const heading = `**以下是一个固定的示例，不是按你的情况作答。** 示例的问题：${example.question}`;
  return { ...example, text: `${heading}\n\n${example.text}` };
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
