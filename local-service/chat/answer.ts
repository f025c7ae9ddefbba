import { generalScene } from '../scenes/general.ts';
import { scenes } from '../scenes/index.ts';
import { withDigits } from './facts.ts';
import type { LocalAction, Question, Scene, Source, Team, WorkflowSuggestion } from './scene.ts';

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
const NOTE_HK = '\n\n> 示範資料：由本機服務產生，用於體驗及測試，不構成專業意見。';
const OWN_TRADE = 2;

/** The answer to a question; with `length`, filled up to that many characters. */
export function answerTo({ kind, text, own = text }: Question, length = 0): Answer {
  const question: Question = { kind, text: withDigits(text), own };
  const scene = chooseScene(question);
  const actions = typeof scene.actions === 'function' ? scene.actions(question) : scene.actions;
  const note = scene.traditional ? NOTE_HK : NOTE;
  return {
    text: fill(scene.answer(question), question, length - note.length) + note,
    ...(scene.team && { team: scene.team }),
    extras: {
      ...(scene.sources && { sources: scene.sources }),
      ...(scene.confidence !== undefined && { confidence: scene.confidence }),
      ...(scene.workflow && { workflow_suggestion: scene.workflow }),
      ...(actions?.length && { local_actions: actions }),
    },
  };
}

/** What was typed just now decides; only when it names no subject, the question before it does. */
export const chooseScene = ({ kind, text, own = text }: Question): Scene =>
  scenes.find(({ fits }) => fits?.(own)) ??
  fitting(kind, own, includes) ??
  fitting(kind, text, includes) ??
  fitting(kind, own, nearlyIncludes) ??
  generalScene;

function fitting(kind: string, text: string, holds: typeof includes): Scene | undefined {
  const asked = text.toLowerCase().replace(/\s+/g, '');
  // Every trade speaks of 客户 and 合同: one short word is no reason to ask another expert, nor is a wrong letter.
  const enough = holds === includes ? 3 : Infinity;
  const score = ({ words, kinds }: Scene) => {
    const found = words
      .split(' ')
      .reduce((sum, word) => sum + (holds(asked, word) ? word.length : 0), 0);
    if (kinds.length === 0) return found;
    return kinds.includes(kind) ? found * OWN_TRADE : found >= enough ? found : 0;
  };
  let [best, most] = [undefined as Scene | undefined, 0];
  for (const scene of scenes) {
    const points = score(scene);
    if (points > most) [best, most] = [scene, points];
  }
  return best;
}

const includes = (text: string, word: string) => text.includes(word);

/** One letter may be wrong: 增直税. Short words would fit anywhere. */
function nearlyIncludes(text: string, word: string): boolean {
  if (!/^[一-龥]{3,}$/.test(word)) return false;
  const letters = Array.from(word);
  return Array.from(text).some(
    (_, start) => letters.filter((letter, i) => letter !== text[start + i]).length <= 1,
  );
}

/** Adds what the other scenes say, chapter after chapter. */
function fill(text: string, question: Question, length: number): string {
  if (text.length >= length) return text;
  const pieces = [text];
  for (let size = text.length, i = 0; size < length; i++) {
    const chapter = `\n\n---\n\n## 附录 ${i + 1}\n\n${scenes[i % scenes.length]!.answer(question)}`;
    pieces.push(chapter);
    size += chapter.length;
  }
  return pieces.join('').slice(0, length);
}
