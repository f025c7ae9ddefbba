import { useState } from 'react';
import type { SolutionDefinition } from '#page/solutions/records.ts';
import { OnboardingQuestionnaire } from './OnboardingQuestionnaire.tsx';

const DONE = 'kiv-onboarding-done-';

/** Asks once per solution on this machine; skipping counts as an answer. */
export function FirstQuestions({ solution }: { solution: SolutionDefinition }) {
  const [asking, setAsking] = useState(() => localStorage.getItem(DONE + solution.id) === null);
  const finish = () => {
    setAsking(false);
    localStorage.setItem(DONE + solution.id, '1');
  };
  return asking && <OnboardingQuestionnaire solution={solution} onComplete={finish} />;
}
