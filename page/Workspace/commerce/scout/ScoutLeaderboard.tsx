/*
 * Shows the ranked acquisition targets as rows that open one at a time, below chips that narrow
 * them to one solution. Query, filter and push belong to the parent, which hands them in; the only
 * state here is which row is open. A row that is ready for rollup passes its target id up through
 * `onRollup`. Adding a target is likewise left to the parent, from the empty state or from the
 * button below the list.
 */
import { ArrowRight, CircleCheck, Medal, Plus, Radar } from 'lucide-react';
import { useState } from 'react';
import type { UseQueryResult } from '#page/service/queries/query.ts';
import { QueryView } from '#page/service/queries/QueryView.tsx';
import { Button } from '#page/ui/actions/Button.tsx';
import { Chips } from '#page/ui/actions/Chips.tsx';
import { GrowingList } from '#page/ui/data/GrowingList.tsx';
import { StateBadge } from '#page/ui/data/StateBadge.tsx';
import { Card } from '#page/ui/layout/Card.tsx';
import { Disclosure } from '#page/ui/layout/Disclosure.tsx';
import { DemoMark } from '#page/ui/states/DemoMark.tsx';
import { EmptyState } from '#page/ui/states/EmptyState.tsx';
import type { ScoutLeaderboardEntry } from './api.ts';
import { GRADE_BADGE_STYLES, SCOUT_SOLUTIONS } from './tables.ts';

/**
 * The empty value means no filter and is passed to the parent as it is.
 */
const FILTERS = [{ value: '', label: '全部' }, ...SCOUT_SOLUTIONS];
/**
 * Colours for the ranks 1, 2 and 3, in this order.
 */
const MEDALS = ['text-warn', 'text-muted', 'text-orange'];

/**
 * What the list hands on to each row unchanged.
 */
interface Pushing {
  /**
   * Tells that a push is running, not for which target, so the button is busy in whichever row is
   * open.
   */
  pushing: boolean;
  onRollup: (target: string) => void;
}

interface RowProps extends Pushing {
  entry: ScoutLeaderboardEntry;
  expanded: boolean;
  onToggle: () => void;
}

/**
 * Keeps no state of its own: the list decides whether it is open. A missing company or solution
 * name becomes a dash, and the push button exists only for a target that is ready.
 */
function ScoutLeaderboardRow({ entry, expanded, onToggle, pushing, onRollup }: RowProps) {
  // Ranks start at 1, so rank 3 reads index 2. Rank 4, 0 or one that isn't a number finds no
  // entry, and the rank itself is shown in place of a medal.
  const medal = MEDALS[Number(entry.rank) - 1];
  return (
    <Disclosure
      open={expanded}
      onToggle={onToggle}
      mark={
        <span className="grid w-6 place-items-center text-muted tabular-nums">
          {medal ? <Medal aria-label={`第${entry.rank}名`} className={medal} /> : entry.rank}
        </span>
      }
      title={
        <span className="flex items-center gap-2">
          <span className="truncate">{entry.company_name || '—'}</span>
          <StateBadge looks={GRADE_BADGE_STYLES} state={entry.grade} />
          {entry.is_demo && <DemoMark />}
          {entry.rollup_ready && <CircleCheck aria-label="可推送整合" className="text-good" />}
        </span>
      }
      note={`${entry.solution_name || '—'} · ${entry.score} 分 · 估值 ${entry.estimated_valuation_wan} 万`}
    >
      <div className="space-y-2 pl-9">
        <p className="wrap-anywhere text-muted">{entry.verdict}</p>
        {entry.rollup_ready && (
          <Button size="small" busy={pushing} onClick={() => onRollup(entry.target_id)}>
            推送到整合打包 <ArrowRight aria-hidden className="size-3.5" />
          </Button>
        )}
      </div>
    </Disclosure>
  );
}

interface ScoutLeaderboardProps extends Pushing {
  query: UseQueryResult<ScoutLeaderboardEntry[]>;
  filter: string;
  onFilter: (solution: string) => void;
  onAdd: () => void;
}

/**
 * Choosing the solution that is already active clears the filter. `push` gathers the props not
 * named here, `pushing` and `onRollup`, for the rows.
 */
export function ScoutLeaderboard({
  query,
  filter,
  onFilter,
  onAdd,
  ...push
}: ScoutLeaderboardProps) {
  // Holds a single id, so opening one row closes another. It outlasts a change of filter: a row
  // that is in the new list as well is still open there.
  const [expanded, setExpanded] = useState<string>();
  return (
    <>
      <Chips
        label="目标方案"
        options={FILTERS}
        value={filter}
        onChange={(chosen) => onFilter(chosen === filter ? '' : chosen)}
      />
      <QueryView query={query} errorTitle="排行榜加载失败">
        {(entries) =>
          entries.length === 0 ? (
            <EmptyState icon={Radar} title="暂无候选标的" text="点击「录入标的」开始评估">
              <Button look="primary" onClick={onAdd}>
                录入标的
              </Button>
            </EmptyState>
          ) : (
            <>
              <Card flush>
                <div className="divide-y divide-line">
                  <GrowingList items={entries} of="div">
                    {(entry, index) => {
                      // Without a target id the position serves, which keeps the keys of such rows
                      // distinct. Their open state then belongs to the place in the list and not
                      // to the target.
                      const id = entry.target_id || `${index}`;
                      return (
                        <ScoutLeaderboardRow
                          key={id}
                          entry={entry}
                          expanded={expanded === id}
                          onToggle={() => setExpanded(expanded === id ? undefined : id)}
                          {...push}
                        />
                      );
                    }}
                  </GrowingList>
                </div>
              </Card>
              <Button icon={Plus} onClick={onAdd}>
                录入新标的
              </Button>
            </>
          )
        }
      </QueryView>
    </>
  );
}
