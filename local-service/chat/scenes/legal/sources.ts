import type { Source } from '#local-service/chat/scene.ts';

/** A source that a lawyer can look up, with what the search thought of it. */
const found = (
  source_type: Source['source_type'],
  title: string,
  authority: string,
  confidence: number,
): Source => ({
  title,
  authority,
  source_type,
  reliability: 'high',
  confidence,
  retrieval_method: 'hybrid',
});

export const law = (title: string, confidence = 0.95): Source =>
  found('law', title, '全国人民代表大会及其常务委员会', confidence);

export const courtRule = (title: string, confidence = 0.9): Source =>
  found('regulation', title, '最高人民法院', confidence);
