import { storedRecord } from '#page/files/stored-record.ts';
import { getSolution } from '#page/solutions/catalogue.ts';
import type { OnboardingQuestion } from '#page/solutions/records.ts';

const recordOf = (solutionId: string) =>
  storedRecord<unknown>({
    key: `kiv_onboarded_${solutionId}`,
    name: '快速设置',
    schema: { parse: (answers) => answers },
    fallback: () => undefined,
    ofAll: true,
  });

/** What is still to be asked before a solution is used for the first time on this computer. */
export const openQuestions = (solutionId: string): OnboardingQuestion[] =>
  recordOf(solutionId).read() === undefined
    ? (getSolution(solutionId)?.onboarding?.questions ?? [])
    : [];

export const keepAnswers = (solutionId: string, answers: Record<string, string>): void =>
  void recordOf(solutionId).write(answers);
