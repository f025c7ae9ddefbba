/*
 * Ties together the ranking, the intake form and the solution profiles, with the latest scorecard
 * above whichever is open. Submitting the form yields a scorecard and leads back to the ranking. A
 * target can be pushed on from the card or from a ranking row; both use one mutation and so are
 * busy together. Submitting and pushing each name the leaderboard for reloading. View, form,
 * scorecard and submission are held by the `useKept…` hooks under keys of their own, while the
 * filter is plain component state.
 */
import { RefreshCw } from 'lucide-react';
import { useState } from 'react';
import { useKept, useKeptForm, useKeptMutation, useKeptView } from '#page/session/kept.ts';
import { useMutation, useQuery } from '#page/service/queries/query.ts';
import { QueryView } from '#page/service/queries/QueryView.tsx';
import { IconButton } from '#page/ui/actions/IconButton.tsx';
import { Tabs } from '#page/ui/actions/Tabs.tsx';
import { PageHeader } from '#page/ui/layout/PageHeader.tsx';
import { Panel } from '#page/ui/layout/Panel.tsx';
import { LoadingLine } from '#page/ui/states/Spinner.tsx';
import { addToast } from '#page/ui/overlays/toasts/toasts.ts';
import {
  LEADERBOARD_KEY,
  leaderboardQuery,
  profilesQuery,
  pushTargetToRollup,
  submitScoutTarget,
  type ScoutScorecard,
} from './api.ts';
import { ScoutLeaderboard } from './ScoutLeaderboard.tsx';
import { ScoutSolutionProfiles } from './ScoutSolutionProfiles.tsx';
import { EMPTY_TARGET_FORM, intakeOf, type TargetForm } from './tables.ts';
import { TargetIntakeForm } from './TargetIntakeForm.tsx';
import { TargetScorecard } from './TargetScorecard.tsx';

const VIEWS = [
  { id: 'leaderboard' as const, label: '排行榜' },
  { id: 'form' as const, label: '录入标的' },
  { id: 'profiles' as const, label: '标的画像' },
];

/**
 * Derived from the tabs, so a new tab extends it. That needs `as const` on each id, without which
 * this would be just `string`.
 */
type View = (typeof VIEWS)[number]['id'];
const isForm = (view: View): boolean => view === 'form';

/** Firms that could be bought: the user records them, the service scores and ranks them. */
export function ScoutRadarPanel() {
  const [view, setView] = useKeptView<View>('scout/view', 'leaderboard', isForm);
  // Starts empty with each mount, unlike the kept values around it.
  const [filter, setFilter] = useState('');
  const form = useKeptForm<TargetForm>('scout/form', EMPTY_TARGET_FORM);
  // Undefined before the first answer and again once the card is dismissed or its target pushed.
  // The card is keyed by target id, so another target gets a fresh one instead of inheriting its
  // state.
  const [scored, setScored] = useKept<ScoutScorecard | undefined>('scout/scored', undefined);
  const leaderboard = useQuery(leaderboardQuery(filter));
  // Requested with the panel and not on opening its tab, because the form shows hints from it too.
  // Until the answer is there the form gets an empty record and works without hints.
  const profiles = useQuery(profilesQuery);
  const submit = useKeptMutation('scout/submit', {
    mutationFn: submitScoutTarget,
    // The card is drawn outside the three views, so it stays visible after the switch to the
    // ranking.
    onSuccess: (answer) => {
      setScored(answer);
      setView('leaderboard');
    },
    reloads: [LEADERBOARD_KEY],
  });
  const push = useMutation({
    mutationFn: pushTargetToRollup,
    // `target` is the id that `mutate` was called with.
    onSuccess: (_, target) => {
      addToast('已推送到整合打包', 'success');
      // Removes the card only if it belongs to the target just pushed. The push may have come from
      // a ranking row, or another target may have been scored in the meantime; that card has to
      // stay. Hence the updater, which looks at the current card.
      setScored((shown) => (shown?.target_id === target ? undefined : shown));
    },
    reloads: [LEADERBOARD_KEY],
  });

  return (
    <Panel>
      <PageHeader title="并购标的雷达" note="标的发现与评分" />
      <Tabs
        label="雷达视图"
        tabs={VIEWS}
        value={view}
        onChange={setView}
        aside={
          <IconButton
            icon={RefreshCw}
            label="刷新"
            busy={leaderboard.isFetching || submit.isPending}
            onClick={() => void leaderboard.refetch()}
          />
        }
      >
        <div className="space-y-4 pt-4">
          {scored?.scorecard && (
            <TargetScorecard
              key={scored.target_id}
              scorecard={scored.scorecard}
              pushing={push.isPending}
              onDismiss={() => setScored(undefined)}
              onRollup={() => push.mutate(scored.target_id)}
            />
          )}
          {view === 'leaderboard' && (
            <ScoutLeaderboard
              query={leaderboard}
              filter={filter}
              onFilter={setFilter}
              pushing={push.isPending}
              onRollup={push.mutate}
              onAdd={() => setView('form')}
            />
          )}
          {view === 'form' && (
            <TargetIntakeForm
              form={form}
              profiles={profiles.data ?? {}}
              loading={submit.isPending}
              onSubmit={() => submit.mutate(intakeOf(form.values))}
              onCancel={() => {
                // Cancelling drops the input. Changing tabs doesn't come through here, so a
                // half-filled form isn't dropped by that.
                form.forget();
                setView('leaderboard');
              }}
            />
          )}
          {view === 'profiles' && (
            <QueryView
              query={profiles}
              errorTitle="标的画像加载失败"
              loading={<LoadingLine>加载中...</LoadingLine>}
            >
              {(loaded) => (
                <ScoutSolutionProfiles
                  profiles={loaded}
                  onPick={(solution_id) => {
                    // Must come before the solution is set: the other way round, the choice would
                    // be discarded along with the old input. Any earlier draft gives way to a new
                    // form for the chosen solution.
                    form.forget();
                    form.field('solution_id').onChange(solution_id);
                    setView('form');
                  }}
                />
              )}
            </QueryView>
          )}
        </div>
      </Tabs>
    </Panel>
  );
}
