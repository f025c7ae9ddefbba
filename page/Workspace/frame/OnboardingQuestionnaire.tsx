/*
 * Leads through a list of questions in a dialog, with one button per option. A press records the
 * option under the question's key and moves on; the last press, or skipping, hands the collected
 * answers to `onComplete`. The component doesn't close itself: the caller has to take it away
 * then.
 */
import { createElement, useState } from 'react';
import type { OnboardingQuestion, SolutionDefinition } from '#page/solutions/records.ts';
import { Button } from '#page/ui/actions/Button.tsx';
import { cx } from '#page/ui/look/cx.ts';
import { SignTile } from '#page/ui/data/SignTile.tsx';
import { iconFor } from '#page/ui/look/icons.ts';
import { Dialog } from '#page/ui/overlays/Dialog.tsx';
import { isTraditional } from '../shared/traditional.ts';

const simplified = {
  title: '快速了解你的业务',
  purpose: 'AI 专家会根据你的回答优化建议',
  skip: '跳过',
};

/**
 * `typeof simplified` makes the compiler insist on the same keys in both scripts.
 */
const traditional: typeof simplified = {
  title: '快速瞭解您的業務',
  purpose: 'AI 專家會根據您的回答優化建議',
  skip: '跳過',
};

interface OnboardingQuestionnaireProps {
  solution: SolutionDefinition;
  questions: OnboardingQuestion[];
  /** Gets what was answered, also by whoever skips the rest. */
  onComplete: (answers: Record<string, string>) => void;
}

/** A few questions on the first visit to a solution, one after another. */
export function OnboardingQuestionnaire(props: OnboardingQuestionnaireProps) {
  const { solution, questions, onComplete } = props;
  const [position, setPosition] = useState(0);
  const [answers, setAnswers] = useState<Record<string, string>>({});
  const question = questions[position];
  // An empty list draws nothing. This return has to stay below the `useState` calls, since hooks
  // must run in the same order on every render.
  if (!question) return null;

  const texts = isTraditional(solution.id) ? traditional : simplified;
  const answer = (option: string) => {
    // `answers` keeps its old value until the next render, so the new record is built first and
    // used for both the state and `onComplete`. With three questions, the press at position 2
    // finds 2 + 1 < 3 false and hands over `all`, last answer included.
    const all = { ...answers, [question.key]: option };
    setAnswers(all);
    if (position + 1 < questions.length) setPosition(position + 1);
    else onComplete(all);
  };

  // The `key` on the fieldset makes React mount a new one per question; without it `autoFocus`
  // wouldn't fire again for an option button that is reused.
  return (
    <Dialog
      badge={
        <SignTile colour={solution.color}>
          {createElement(iconFor(solution.icon), { 'aria-hidden': true })}
        </SignTile>
      }
      title={texts.title}
      text={`${texts.purpose}（${position + 1}/${questions.length}）`}
      width="narrow"
      actions={
        <>
          <span aria-hidden className="mr-auto flex items-center gap-1.5">
            {questions.map(({ key }, index) => (
              <span
                key={key}
                className={cx('size-1.5 rounded-full', index <= position ? 'bg-accent' : 'bg-edge')}
              />
            ))}
          </span>
          <Button look="quiet" onClick={() => onComplete(answers)}>
            {texts.skip}
          </Button>
        </>
      }
    >
      <fieldset key={question.key} className="space-y-2">
        <legend className="mb-3">{question.label}</legend>
        {question.options.map((option, index) => (
          <Button
            key={option}
            wide
            // The button that was pressed is gone; the next answer is one key away.
            autoFocus={index === 0}
            aria-pressed={answers[question.key] === option}
            onClick={() => answer(option)}
          >
            {option}
          </Button>
        ))}
      </fieldset>
    </Dialog>
  );
}
