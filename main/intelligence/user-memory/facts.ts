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
import { updateProfile } from './records.ts';
import { listOrEmpty } from './state.ts';

type Field = keyof UserProfile & string;

/** What the profile holds is a fact too, called as its label says. Experts and users have other names for it. */
const IN_PROFILE: readonly [field: Field, called: RegExp][] = [
  ['company', /^(?:公司|企业|单位|律所|事务所)的?(?:名[称字]?|全称)$/],
  ['industry', /^(?:公司|企业|所[属在])?的?行业$/],
  ['taxpayerType', /^(?:公司|企业)?的?(?:增值税)?纳税人(?:类型|身份|性质|资格)?$/],
  ['location', /^(?:(?:公司|企业)的?)?所在(?:地|城市)$|^(?:公司|企业)的?地址$/],
];

const fieldOf = (key: string): Field | undefined => {
  const name = simplified(key).replace(/^我们?的?/, '');
  return IN_PROFILE.find(([, called]) => called.test(name))?.[0];
};

const inProfile = (field: Field, value: string): string => {
  if (field !== 'taxpayerType') return value;
  return value.includes('小') ? 'small' : 'general';
};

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
  const field = fieldOf(fact.key);
  const stored = saveFact(
    db,
    field ? { ...fact, category: 'business', key: PROFILE_LABELS[field]! } : fact,
  );
  if (!stored) throw new Error('记忆未能保存');
  if (field) updateProfile({ [field]: inProfile(field, fact.value) });
  return rowToFact(stored);
}

/** Blanks, signs, 我们的 and 帐 for 账 make no other name. */
const plainKey = (key: string): string =>
  simplified(key.normalize('NFKC'))
    .toLowerCase()
    .replaceAll(/[\s\p{P}\p{S}\p{Default_Ignorable_Code_Point}]/gu, '')
    .replaceAll('帐', '账')
    .replace(/^我们?的?/, '');

/** What the user has asked to remember under this name: an answer must not replace it, nor contradict it, on its own. */
export function askedFact(key: string): MemoryFact | null {
  const field = fieldOf(key);
  const name = plainKey(field ? PROFILE_LABELS[field]! : key);
  const all = listOrEmpty((from) => listFacts(from, undefined, undefined, -1));
  const asked = all.find((fact) => fact.source === ASKED && plainKey(fact.key) === name);
  return asked ? rowToFact(asked) : null;
}

export const getFacts = (solutionId?: string, category?: string, limit?: number): MemoryFact[] =>
  listOrEmpty((from) => listFacts(from, solutionId, category, limit ?? 50)).map(rowToFact);

/** Also from the profile. */
export function forgetFact(id: string): boolean {
  const fact = db && readFact(db, id);
  if (!db || !fact) return false;
  const field = fact.category === 'business' && fieldOf(fact.key);
  if (field) updateProfile({ [field]: null });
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
