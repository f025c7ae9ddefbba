import type { Service } from '#local-service/core/service.ts';

const MOST_CONVERSATIONS = 100;
const MOST_QUESTIONS = 4;
const asked = new WeakMap<Service, Map<string, string[]>>();

/** What was asked in a conversation before this question, which is remembered for the next one. */
export function earlierQuestions(
  service: Service,
  conversation: string,
  question: string,
): string[] {
  if (!conversation) return [];
  const all = asked.get(service) ?? new Map<string, string[]>();
  asked.set(service, all);
  const earlier = all.get(conversation) ?? [];
  all.delete(conversation);
  all.set(conversation, [...earlier, question].slice(-MOST_QUESTIONS));
  const [oldest = ''] = all.keys();
  if (all.size > MOST_CONVERSATIONS) all.delete(oldest);
  return earlier;
}
