import {
  PROFILE_LABELS,
  type MemoryFact,
  type NewFact,
  type UserProfile,
} from '#bridge/records/memory.ts';
import {
  ASKED,
  deleteFact,
  findFact,
  listFacts,
  readFact,
  saveFact,
  type MemoryFactRow,
} from '../../storage/tables/memory-facts.ts';
import type { Received } from '../../support/values/checked.ts';
import { rowOf } from '../../support/values/row-of.ts';
import { simplified } from '../../support/values/simplified.ts';
import { db } from '../../storage/database/link.ts';
import { getProfile, updateProfile } from './records.ts';
import { listOrEmpty } from './state.ts';

/** What the profile holds has other names too. */
const IN_PROFILE: readonly [label: string, called: RegExp][] = [
  ['公司名称', /^(?:公司|企业|单位|律所|事务所)的?(?:名[称字]?|全称)$/],
  ['所属行业', /^(?:公司|企业|所[属在])?的?行业$/],
  ['纳税人类型', /^(?:公司|企业)?的?(?:增值税)?纳税人(?:类型|身份|性质|资格)?$/],
  ['所在地', /^(?:(?:公司|企业)的?)?所在(?:地|城市)$|^(?:公司|企业)的?地址$/],
];

const rowToFact = (row: MemoryFactRow): MemoryFact => ({
  id: row.id,
  category: row.category,
  key: row.key,
  value: row.value,
  source: row.source,
  solutionId: row.solution_id,
  confidence: row.confidence ?? 0,
  usageCount: row.usage_count ?? 0,
  createdAt: row.created_at,
  updatedAt: row.updated_at,
});

export function upsertFact(fact: Received<NewFact>): MemoryFact {
  if (!db) throw new Error('数据库未初始化');
  const stored = saveFact(db, fact);
  if (!stored) throw new Error('记忆未能保存');
  return rowToFact(stored);
}

/** Blanks, signs, 我们的 and 帐 for 账 make no other name, nor does 企业名称 for 公司名称. */
function plainKey(key: string): string {
  const plain = simplified(key.normalize('NFKC'))
    .toLowerCase()
    .replaceAll(/[\s\p{P}\p{S}\p{Default_Ignorable_Code_Point}]/gu, '')
    .replaceAll('帐', '账')
    .replace(/^我们?的?/, '');
  return IN_PROFILE.find(([, called]) => called.test(plain))?.[0] ?? plain;
}

/**
 * What the user has asked to remember under this name, of that category if there is one: an answer must not replace it,
 * nor contradict it, on its own.
 */
export function askedFact(key: string, category?: string): MemoryFact | null {
  const name = plainKey(key);
  const asked = listOrEmpty((from) => listFacts(from, undefined, undefined, -1)).filter(
    (fact) => fact.source === ASKED && plainKey(fact.key) === name,
  );
  const [found] = [...asked.filter((fact) => fact.category === category), ...asked];
  return found ? rowToFact(found) : null;
}

export const getFacts = (solutionId?: string, category?: string, limit?: number): MemoryFact[] =>
  listOrEmpty((from) => listFacts(from, solutionId, category, limit ?? 50)).map(rowToFact);

const fieldCalled = (label: string): string | undefined =>
  Object.keys(PROFILE_LABELS).find((field) => PROFILE_LABELS[field] === label);

const inProfile = ({ key, value }: Pick<NewFact, 'key' | 'value'>): string => {
  if (key !== '纳税人类型') return value;
  return value.includes('小') ? 'small' : 'general';
};

/** What the user says of the own firm belongs to the profile as well. */
export function mirrorInProfile(fact: Pick<NewFact, 'category' | 'key' | 'value'>): void {
  const field = fact.category === 'business' && fieldCalled(fact.key);
  if (field) updateProfile({ [field]: inProfile(fact) });
}

/** Also from the profile. */
export function forgetFact(id: string): boolean {
  const fact = db && readFact(db, id);
  if (!db || !fact) return false;
  const field = fact.category === 'business' && fieldCalled(fact.key);
  if (field && getProfile()[field] === inProfile(fact)) updateProfile({ [field]: null });
  return deleteFact(db, id);
}

/** What is taken out of the profile is no fact any more. */
export function changeProfile(changes: Record<string, unknown>): UserProfile {
  const profile = updateProfile(changes);
  for (const field of Object.keys(changes)) {
    const label = field in profile ? undefined : rowOf(PROFILE_LABELS, field);
    const fact = db && label && findFact(db, 'business', label);
    if (db && fact) deleteFact(db, fact.id);
  }
  return profile;
}
