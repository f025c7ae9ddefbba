import { generalScene } from './scenes/general.ts';
import { scenes } from './scenes/index.ts';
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

/** What was typed just now decides; the question before it does where that fits as well, or when nothing else does. */
export function chooseScene({ kind, text, own = text }: Question): Scene {
  const pasted = scenes.find(({ fits }) => fits?.(own));
  if (pasted) return pasted;
  const whole = best(kind, text);
  if (whole && points(whole, kind, own) > 0) return whole;
  return best(kind, own) ?? whole ?? best(kind, own, nearlyIncludes) ?? generalScene(own);
}

function best(kind: string, text: string, holds = includes): Scene | undefined {
  let [found, most] = [undefined as Scene | undefined, 0];
  for (const scene of scenes) {
    const sum = points(scene, kind, text, holds);
    if (sum > most) [found, most] = [scene, sum];
  }
  return found;
}

const ASKS_FOR_SUM = /\d|多少|几个点|怎么算|计算|公式|举例|幾多|點計/;

function points(scene: Scene, kind: string, text: string, holds = includes): number {
  const { words, kinds, reckons } = scene;
  if (reckons && !ASKS_FOR_SUM.test(text)) return 0;
  const asked = text.toLowerCase().replace(/\s+/g, '');
  const found = words
    .split(' ')
    .reduce((sum, word) => sum + (holds(asked, word) ? word.length : 0), 0);
  if (kinds.includes(kind)) return found * OWN_TRADE;
  // Every trade speaks of 客户 and 合同: one short word is no reason to ask another expert, nor is a wrong letter.
  const enough = holds !== includes ? Infinity : kinds.length === 0 ? 1 : 3;
  return found >= enough ? found : 0;
}

const includes = (text: string, word: string) => text.includes(word);

/** One letter may be wrong: 增直税. In short words only the middle one: 哪些税 isn't 哪些人. */
function nearlyIncludes(text: string, word: string): boolean {
  if (!/^[一-龥]{3,}$/.test(word)) return false;
  const letters = Array.from(word);
  const wrongIn = (start: number) =>
    letters.flatMap((letter, i) => (letter === text[start + i] ? [] : [i]));
  return Array.from(text).some((_, start) => {
    const [first, ...others] = wrongIn(start);
    return others.length === 0 && (first === undefined || word.length > 3 || first === 1);
  });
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
