import { storedRecord } from '#page/files/stored-record.ts';
import { getSolution } from '#page/solutions/catalogue.ts';
import type { OnboardingQuestion } from '#page/solutions/records.ts';
import { addToast } from '#page/ui/overlays/toasts/toasts.ts';

const recordOf = (solutionId: string) =>
  storedRecord<unknown>({
    key: `kiv_onboarded_${solutionId}`,
    name: '快速设置',
    schema: { parse: (answers) => answers },
    fallback: () => undefined,
    ofAll: true,
  });

/** Where the work screen has noted by itself that it was through with its questions. */
const askedBefore = (solutionId: string): boolean => {
  try {
    return localStorage.getItem(`kiv-onboarding-done-${solutionId}`) !== null;
  } catch {
    return false;
  }
};

/** What is still to be asked before a solution is used for the first time on this computer. */
export const openQuestions = (solutionId: string): OnboardingQuestion[] =>
  recordOf(solutionId).read() === undefined && !askedBefore(solutionId)
    ? (getSolution(solutionId)?.onboarding?.questions ?? [])
    : [];

/** Whoever skips the questions isn't asked again; what was answered is told to the experts from now on. */
export async function keepAnswers(
  solutionId: string,
  answers: Record<string, string>,
): Promise<void> {
  recordOf(solutionId).write(answers);
  const memory = globalThis.zideverBridge?.memory;
  const questions = getSolution(solutionId)?.onboarding?.questions ?? [];
  try {
    for (const { key, label } of questions) {
      const value = answers[key];
      if (!value) continue;
      await memory?.upsertFact({
        category: 'business',
        key: label,
        value,
        confidence: 0.9,
        source: 'first_questions',
        solutionId,
      });
    }
  } catch {
    addToast('您的回答未能记住，可在对话中告诉专家', 'error');
  }
}
