/*
 * Learns from a chat message: extraction yields facts, each is stored and copied to the profile
 * where it has a field, and the page hears of those that were saved. What is already known steers
 * the extraction. Without a database each save throws and is logged, so nothing counts as learned.
 */
import { PROFILE_LABELS, type ExtractedFact, type NewFact } from '#bridge/records/memory.ts';
import { ASKED, findFact } from '../../storage/tables/memory-facts.ts';
import { db } from '../../storage/database/link.ts';
import { mainPage } from '../../support/page-link.ts';
import { askedWith, extractFactsFromText } from './extract.ts';
import { mirrorInProfile, upsertFact } from './facts.ts';
import { getProfile } from './records.ts';

function isKnown({ category, key }: Pick<NewFact, 'category' | 'key'>): boolean {
  const profile = getProfile();
  // An empty profile field doesn't count as known, and the category plays no part here, only in
  // the lookup below.
  const inProfile = Object.entries(PROFILE_LABELS).some(
    ([field, label]) => label === key && profile[field],
  );
  return inProfile || Boolean(db && findFact(db, category, key));
}

/** What the user has asked to remember stays asked for when it's said again or corrected. */
function save(fact: NewFact, asked: boolean): void {
  // Read before the upsert, which may replace the row and its source.
  const before = db && findFact(db, fact.category, fact.key);
  const { category, key, value, confidence } = fact;
  const lasting = { category, key, value, confidence, source: ASKED };
  upsertFact(asked || before?.source === ASKED ? lasting : fact);
  // Comes last, so a fact that could not be stored leaves the profile alone.
  mirrorInProfile(fact);
}

/** Remembers what a message tells about the user, and answers what was learned. */
export function learnFromConversation(
  message: string,
  solutionId?: string,
  conversationId?: string,
): ExtractedFact[] {
  const source = conversationId ? `conversation:${conversationId}` : 'chat';
  const asked = askedWith(message.trim()) !== '';
  // Extraction finishes before the first save, so facts of one message don't make each other
  // known. One that fails is dropped and the others still go through.
  const learned = extractFactsFromText(message, isKnown).filter((fact) => {
    try {
      save({ ...fact, source, ...(solutionId && { solutionId }) }, asked);
      return true;
    } catch (error) {
      console.error('[UserMemory] 学习事实失败:', error);
      return false;
    }
  });
  if (learned.length > 0) mainPage.send('memory:factsLearned', { facts: learned, source });
  return learned;
}
