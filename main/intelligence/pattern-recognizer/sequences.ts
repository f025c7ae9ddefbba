import { setImmediate as nextTurn } from 'node:timers/promises';
import type { DetectedPattern } from '#bridge/records/behavior.ts';
import type { DatabaseAdapter } from '../../storage/database/adapter.ts';
import { eachStretch } from '../../storage/tables/behavior-events.ts';
import { daysAgo } from '../../support/values/days-ago.ts';
import { hashString } from './hash.ts';
import { keywordsIn, matchSolutionPattern, suggestionOf } from './rules.ts';

const DAYS = 7;
const MIN_FREQUENCY = 3;
/** Between them other calls are answered. */
const TRIPLES_AT_A_TIME = 1000;

const TRIPLE = {
  prefix: 'seq3_',
  ending: ' 工作流',
  describe: (count: number) => `您每周平均 ${count} 次在这些应用间切换`,
  confidence: (count: number) => Math.min(count * 12, 95) / 100,
  speedUp: 5,
};

const PAIR = {
  prefix: 'seq2_',
  ending: ' 切换',
  describe: (count: number) => `每周 ${count} 次在这两个应用间切换`,
  confidence: (count: number) => Math.min(count * 8, 85) / 100,
  speedUp: 3,
};

/** A stretch, with the rules' keywords in place of its title: a week's titles are too many to search at once. */
interface Visit {
  app: string;
  durationMs: number;
  keywords: string[];
}

interface Tally {
  kind: typeof PAIR;
  apps: string[];
  count: number;
  totalMs: number;
  keywords: Set<string>;
}

const keyOf = (apps: string[]): string => apps.join('→');

function tallyUp(tallies: Map<string, Tally>, kind: Tally['kind'], visits: Visit[]): void {
  const apps = visits.map(({ app }) => app);
  const key = keyOf(apps);
  const tally = tallies.get(key) ?? { kind, apps, count: 0, totalMs: 0, keywords: new Set() };
  tallies.set(key, tally);
  tally.count += 1;
  for (const { durationMs, keywords } of visits) {
    tally.totalMs += durationMs;
    for (const word of keywords) tally.keywords.add(word);
  }
}

/** A pair says nothing new where a frequent triple has both of its applications. */
async function frequent(triples: Map<string, Tally>, pairs: Map<string, Tally>): Promise<Tally[]> {
  const kept = [...triples.values()].filter(({ count }) => count >= MIN_FREQUENCY);
  const together = new Map<string, Set<string>>();
  for (const [at, { apps }] of kept.entries()) {
    if (at % TRIPLES_AT_A_TIME === 0) await nextTurn();
    for (const app of apps) {
      const others = together.get(app) ?? new Set();
      for (const other of apps) others.add(other);
      together.set(app, others);
    }
  }
  const apart = [...pairs.values()].filter(
    ({ count, apps: [from = '', to = ''] }) =>
      count >= 2 * MIN_FREQUENCY && !together.get(from)?.has(to),
  );
  return [...kept, ...apart];
}

type Seen = Pick<DetectedPattern, 'firstSeenAt' | 'lastSeenAt'>;

function patternOf({ kind, apps, count, totalMs, keywords }: Tally, seen: Seen): DetectedPattern {
  const rule = matchSolutionPattern(apps, keywords);
  const avgDurationMs = Math.round(totalMs / count);
  const aiMinutes = Math.max(1, Math.round(avgDurationMs / 60_000 / kind.speedUp));
  return {
    id: kind.prefix + hashString(keyOf(apps)),
    type: 'frequent_sequence',
    label: rule?.label || apps.join(' → ') + kind.ending,
    description: kind.describe(count),
    apps: apps.map((app) => app.charAt(0).toUpperCase() + app.slice(1)),
    frequency: count,
    avgDurationMs,
    confidence: kind.confidence(count),
    ...suggestionOf(rule, avgDurationMs, aiMinutes),
    status: 'new',
    ...seen,
  };
}

/** Two or three applications that follow each other again and again: the `most` surest of them. */
export async function analyzeFrequentSequences(
  db: DatabaseAdapter,
  signal: AbortSignal,
  most: number,
): Promise<DetectedPattern[]> {
  const [pairs, triples] = [new Map<string, Tally>(), new Map<string, Tally>()];
  const seen: Seen = { firstSeenAt: '', lastSeenAt: '' };
  let first: Visit | undefined;
  let second: Visit | undefined;
  await eachStretch(
    db,
    daysAgo(DAYS),
    ({ appName, windowTitle, durationMs, timestamp }) => {
      const third = { app: appName.toLowerCase(), durationMs, keywords: keywordsIn(windowTitle) };
      if (second && second.app !== third.app) {
        tallyUp(pairs, PAIR, [second, third]);
        if (first && first.app !== second.app) tallyUp(triples, TRIPLE, [first, second, third]);
      }
      [first, second] = [second, third];
      seen.firstSeenAt ||= timestamp;
      seen.lastSeenAt = timestamp;
    },
    signal,
  );
  return (await frequent(triples, pairs))
    .toSorted((a, b) => b.kind.confidence(b.count) - a.kind.confidence(a.count))
    .slice(0, most)
    .map((tally) => patternOf(tally, seen));
}
