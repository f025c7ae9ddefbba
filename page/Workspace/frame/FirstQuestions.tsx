/*
 * Asks a solution's open questions in a dialog and hands the answers to `keepAnswers`.
 */
import { useState } from 'react';
import { keepAnswers, openQuestions } from '#page/session/first-questions.ts';
import type { SolutionDefinition } from '#page/solutions/records.ts';
import { OnboardingQuestionnaire } from './OnboardingQuestionnaire.tsx';

/** For whoever comes here without having been asked in the picker. */
export function FirstQuestions({ solution }: { solution: SolutionDefinition }) {
  // The initializer runs on mount only; a changed `solution` prop alone doesn't load other
  // questions.
  const [questions, setQuestions] = useState(() => openQuestions(solution.id));
  const finish = (answers: Record<string, string>) => {
    // Emptying the list closes the dialog at once, without waiting for the answers to be kept.
    setQuestions([]);
    void keepAnswers(solution.id, answers);
  };
  return (
    questions.length > 0 && (
      <OnboardingQuestionnaire solution={solution} questions={questions} onComplete={finish} />
    )
  );
}
