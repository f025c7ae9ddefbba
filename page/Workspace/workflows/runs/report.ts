import { mergeDoneAnswers } from './service/answers.ts';
import { isDraft, stepKey } from './records.ts';
import type { RunState } from './state.ts';

interface Report {
  /** Markdown */
  text: string;
  /** Why it isn't to be taken for the whole, in a word. */
  mark?: '草稿' | '部分完成';
}

/** What a run has brought so far. Half a report says so wherever it is kept, copied or sent. */
export function reportOf(run: RunState): Report | undefined {
  const { choice, runResult, steps, scenarioAnswer } = run;
  const { workflow } = choice;
  const text = workflow ? (runResult?.mergedAnswer ?? mergeDoneAnswers(steps)) : scenarioAnswer;
  if (!text) return undefined;
  const open = steps.filter(({ status }) => status !== 'done');
  if (!workflow || open.length === 0) return { text };
  const labels = workflow.steps
    .filter((step, index) => open.some(({ stepId }) => stepId === stepKey(step, index)))
    .map(({ label }) => label);
  const mark = isDraft(runResult) ? '草稿' : '部分完成';
  // In words that Simplified and Traditional Chinese share: a report may be in either.
  const count = `${steps.length - open.length}/${steps.length} 步`;
  return { text: `> **${mark}（${count}）**，尚未完成：${labels.join('、')}。\n\n${text}`, mark };
}
