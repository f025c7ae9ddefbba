import { getSolution } from '#page/solutions/catalogue.ts';
import type { OnboardingQuestion } from '#page/solutions/records.ts';

const recordOf = (solutionId: string): string => `kiv_onboarded_${solutionId}`;

/** What is still to be asked before a solution is used for the first time on this computer. */
export const openQuestions = (solutionId: string): OnboardingQuestion[] =>
  localStorage.getItem(recordOf(solutionId)) === null
    ? (getSolution(solutionId)?.onboarding?.questions ?? [])
    : [];

export const keepAnswers = (solutionId: string, answers: Record<string, string>): void =>
  localStorage.setItem(recordOf(solutionId), JSON.stringify(answers));
