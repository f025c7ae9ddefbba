/*
 * Shows what has been gathered over a task's runs. `BusinessMemory` loads the state and
 * `BusinessMemoryView` draws it, using `buildMemoryCards` to sort the accumulated context into
 * typed cards. Numbers, deadlines and rates get drawings of their own, and the remaining cards are
 * listed as raw text at the end. The trend charts don't come from the cards but from the
 * snapshots, so a metric can have a chart without having a card.
 */
import { Brain } from 'lucide-react';
import type { ReactNode } from 'react';
import { useQuery } from '#page/service/queries/query.ts';
import { RowList } from '#page/ui/data/RowList.tsx';
import { Card } from '#page/ui/layout/Card.tsx';
import { Section } from '#page/ui/layout/Section.tsx';
import { EmptyState } from '#page/ui/states/EmptyState.tsx';
import { Skeleton } from '#page/ui/states/Skeleton.tsx';
import { stateQuery } from '../client/api.ts';
import type { BusinessMemoryState } from '../client/records.ts';
import { buildMemoryCards, prettifyMemoryKey, readingsOf, type MemoryCard } from './cards.ts';
import { MetricTrendChart, ProgressRing, Sparkline } from './drawings.tsx';
import { CountdownCard, KpiCard } from './figures.tsx';
import { PendingActionList } from './PendingActionList.tsx';

/**
 * Callers map over lists that may be empty. The `empty:hidden` class then takes the grid out of
 * the layout, so no gap is left between its neighbours.
 */
function Pairs({ children }: { children: ReactNode }) {
  return <div className="grid grid-cols-2 gap-3 empty:hidden">{children}</div>;
}

/**
 * `value` is unknown to the compiler, but 'progress' is given only to numbers, so `Number` merely
 * satisfies the types. The figure is shown as it came, with a percent sign: 87 reads 87%.
 */
function Rate({ card: { label, value } }: { card: MemoryCard }) {
  return (
    <li className="flex items-center gap-3 px-4 py-2">
      <ProgressRing value={Number(value)} />
      <span className="flex-1 wrap-anywhere text-muted">{label}</span>
      <span className="font-strong tabular-nums">{Number(value)}%</span>
    </li>
  );
}

/**
 * Shows the key as it is stored, not the prettified label. A dash stands for null, an empty string
 * and an empty list.
 */
function RawContext({ card: { type, key, value } }: { card: MemoryCard }) {
  // The cast holds because `inferCardType` answers 'trend' only for an array made up of numbers.
  // An empty array passes that test too; joined, it gives an empty string and so the dash.
  const numbers = type === 'trend' ? (value as number[]) : undefined;
  // A string is shown without the quotes that JSON would add; objects and mixed lists become
  // indented JSON, whose line breaks the paragraph keeps.
  const written = typeof value === 'string' ? value : JSON.stringify(value, null, 2);
  return (
    <li className="flex items-center gap-3 px-4 py-2">
      <div className="min-w-0 flex-1 wrap-anywhere">
        <p className="font-mono text-caption text-muted">{key}</p>
        <p className="whitespace-pre-wrap">
          {value === null ? '—' : (numbers?.join(', ') ?? written) || '—'}
        </p>
      </div>
      {numbers && <Sparkline numbers={numbers} />}
    </li>
  );
}

/**
 * Null stands for a memory that could not be had and gets a text of its own, different from that
 * for a memory that was loaded but holds nothing.
 */
export function BusinessMemoryView({ state }: { state: BusinessMemoryState | null }) {
  if (!state)
    return <EmptyState icon={Brain} title="暂无业务记忆" text="Schedule 执行后会自动积累上下文" />;

  const { snapshots, pending_actions: actions, last_result_summary: summary } = state;
  const cards = buildMemoryCards(state);
  // Looks at the cards rather than at the context, so a context made up only of keys with a
  // leading underscore counts as empty.
  if (!summary && [cards, snapshots, actions].every(({ length }) => length === 0))
    return <EmptyState icon={Brain} title="业务记忆为空" />;

  // Keeps the order in which the keys stand in the context, also where several types are asked for
  // at once.
  const cardsOf = (...types: MemoryCard['type'][]) =>
    cards.filter(({ type }) => types.includes(type));
  // The types without a drawing of their own. A new card type has to be added here or given its
  // own block above, or its cards would not appear.
  const others = cardsOf('text', 'list', 'trend');
  // Collects the metric names of all snapshots once each, in order of first appearance, and keeps
  // those with at least two readings, since a single point makes no line. With { a: 1 } followed
  // by { a: 2, b: 5 }, only `a` gets a chart.
  const metrics = [...new Set(snapshots.flatMap(({ m }) => Object.keys(m)))].filter(
    (key) => readingsOf(snapshots, key).length >= 2,
  );
  return (
    <div className="space-y-6">
      <Section title="业务记忆">
        <div className="space-y-3">
          <p className="text-muted">AI 专家每次执行后积累的业务上下文，让下次执行更有连续性。</p>
          {summary && (
            <Card>
              <p className="mb-1 text-caption text-muted">上次执行摘要</p>
              <p className="wrap-anywhere whitespace-pre-wrap">{summary}</p>
            </Card>
          )}
          <Pairs>
            {cardsOf('kpi').map(({ key, label, value, trendData }) => (
              <KpiCard key={key} label={label} value={Number(value)} trendData={trendData} />
            ))}
          </Pairs>
          <Pairs>
            {cardsOf('countdown').map(({ key, label, value }) => (
              <CountdownCard key={key} label={label} date={String(value)} />
            ))}
          </Pairs>
          <RowList label="比率" items={cardsOf('progress')} empty={null}>
            {(card) => <Rate key={card.key} card={card} />}
          </RowList>
        </div>
      </Section>
      {metrics.length > 0 && (
        <Section title="指标趋势">
          <div className="grid grid-cols-[repeat(auto-fit,minmax(19rem,1fr))] gap-3">
            {metrics.map((key) => (
              <MetricTrendChart
                key={key}
                snapshots={snapshots}
                metric={key}
                label={prettifyMemoryKey(key)}
              />
            ))}
          </div>
        </Section>
      )}
      <PendingActionList actions={actions} />
      {others.length > 0 && (
        <Section title="其他上下文">
          <RowList label="其他上下文" items={others} empty={null}>
            {(card) => <RawContext key={card.key} card={card} />}
          </RowList>
        </Section>
      )}
    </div>
  );
}

/** Loads it for one task. A memory that cannot be had counts as none. */
export function BusinessMemory({ agent, id }: { agent: string; id: string }) {
  // The id is part of the cache key, so switching to another task never shows the memory of the
  // one before.
  const state = useQuery(stateQuery(agent, id));
  // Has to come before the return below: while pending there is neither an error nor data, and the
  // view would be given undefined.
  if (state.isPending) return <Skeleton of="rows" />;
  return <BusinessMemoryView state={state.isError ? null : state.data} />;
}
