import { generalScene } from '../scenes/general.ts';
import { scenes } from '../scenes/index.ts';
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
export function answerTo(question: Question, length = 0): Answer {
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

export function chooseScene({ kind, text }: Question): Scene {
  const asked = text.toLowerCase();
  const score = (scene: Scene) =>
    scene.words
      .split(' ')
      .reduce((sum, word) => sum + (asked.includes(word) ? word.length : 0), 0) *
    (scene.kinds.includes(kind) ? OWN_TRADE : 1);
  let [best, most] = [generalScene, 0];
  for (const scene of scenes) {
    const points = score(scene);
    if (points > most) [best, most] = [scene, points];
  }
  return best;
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
