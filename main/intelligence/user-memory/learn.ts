import type { ExtractedFact } from '#bridge/records/memory.ts';
import { findFact } from '../../storage/tables/memory-facts.ts';
import { extractFactsFromText } from './extract.ts';
import { upsertFact } from './facts.ts';
import { db, page } from './state.ts';
import { getProfile, updateProfile } from './records.ts';

/** Facts that are part of the profile too. */
const PROFILE_FIELDS: Readonly<Record<string, (value: string) => Record<string, string>>> = {
  公司名称: (company) => ({ company }),
  所属行业: (industry) => ({ industry }),
  纳税人类型: (type) => ({ taxpayerType: type.includes('小') ? 'small' : 'general' }),
  所在地: (location) => ({ location }),
};

const isCompanyKnown = (): boolean =>
  Boolean(getProfile().company ?? (db && findFact(db, 'business', '公司名称')));

/** Remembers what a message tells about the user, and answers what was learned. */
export function learnFromConversation(
  message: string,
  solutionId?: string,
  conversationId?: string,
): ExtractedFact[] {
  const source = conversationId ? `conversation:${conversationId}` : 'chat';
  const learned = extractFactsFromText(message, isCompanyKnown()).filter((fact) => {
    try {
      upsertFact({ ...fact, source, ...(solutionId && { solutionId }) });
      const change = PROFILE_FIELDS[fact.key]?.(fact.value);
      if (change) updateProfile(change);
      return true;
    } catch (error) {
      console.error('[UserMemory] 学习事实失败:', error);
      return false;
    }
  });
  if (learned.length > 0) page.send('memory:factsLearned', { facts: learned, source });
  return learned;
}
