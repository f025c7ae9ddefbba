/*
 * Lets the user browse opportunities by category, search them by topic, or have the service
 * refresh its research. usePool holds the current view and numbers each request with a round, and
 * the panel turns clicks and typing into calls of show or refresh. The round does two jobs: it
 * makes a repeated view load again, and it tells a late refresh that the user has moved on. The
 * last loaded list stays available when a later load fails.
 */
import { Gem, RefreshCw } from 'lucide-react';
import { useRef, useState } from 'react';
import { useKept } from '#page/session/kept.ts';
import { failureText } from '#page/service/errors.ts';
import { useMutation, useQuery } from '#page/service/queries/query.ts';
import { Button } from '#page/ui/actions/Button.tsx';
import { Chip, Chips } from '#page/ui/actions/Chips.tsx';
import { GrowingList } from '#page/ui/data/GrowingList.tsx';
import { TextField } from '#page/ui/fields/TextField.tsx';
import { addToast } from '#page/ui/overlays/toasts/toasts.ts';
import { Grid } from '#page/ui/layout/Grid.tsx';
import { formatCount } from '../client/display.ts';
import {
  InvestEmptyNote,
  InvestLoadError,
  InvestLoadingCard,
  InvestPageFrame,
} from '../client/frame.tsx';
import { useLastLoaded } from '../client/loading.ts';
import { useAddToPaperLoop } from '../client/paper-loop.ts';
import { poolQuery, refreshOpportunities, type PoolView } from './api.ts';
import { OpportunityCard } from './OpportunityCard.tsx';

const OPPORTUNITY_CATEGORIES = [
  { value: 'all', label: '全部' },
  { value: 'bottleneck_shift', label: '瓶颈迁移' },
  { value: 'disruption_alpha', label: '颠覆价差' },
  { value: 'asset_revalue', label: '资产重估' },
];

const OPPORTUNITY_PRESET_TOPICS = [
  'AI 算力供给瓶颈',
  '机器人产业链',
  '端侧 AI 换机',
  '电力资产重估',
];

/**
 * Joins the query for the current view with the refresh mutation. Both feed the same list, and
 * busy covers both.
 */
function usePool() {
  const [view, setView] = useState({ category: 'all', keywords: '', round: 0 });
  // A ref rather than state, so that a callback finishing later reads the current number and not
  // the one from the render it was made in.
  const rounds = useRef(0);
  const pool = useQuery(poolQuery(view, view.round));
  // Keeps the earlier list when the current view has no data, as after a failed search. The setter
  // lets a refresh put its own findings there.
  const [opportunities = [], setOpportunities] = useLastLoaded(pool.data);
  // Every call takes a new number, so choosing the same category twice still changes the query and
  // loads again.
  const show = (next: PoolView) => setView({ ...next, round: ++rounds.current });

  const refresh = useMutation({
    mutationFn: refreshOpportunities,
    reloadsInDoubt: [['invest', 'pool']],
    // Remembers the round in which the refresh was asked for, to be compared when the answer
    // comes.
    onMutate: () => rounds.current,
    // The toast appears in any case, but the view changes only if the round still matches. Asked
    // in round 2 and answered after a chip moved it to 3, the refresh leaves the view alone.
    onSuccess: ({ found, total }, { category }, round) => {
      addToast(`研究机会已刷新：${formatCount(total)} 条`, 'success');
      // What the user has asked for since then stays.
      if (round !== rounds.current) return;
      // An empty finding does not wipe the list. The view loaded next has no keywords, so it shows
      // the category's pool; should that load fail, the findings remain.
      if (found.length > 0) setOpportunities(found);
      show({ category, keywords: '' });
    },
    onError: (error) => addToast(failureText(error, '刷新研究机会失败'), 'error'),
  });

  return {
    opportunities,
    view,
    busy: pool.isFetching || refresh.isPending,
    error: pool.error && failureText(pool.error, view.keywords ? '机会搜索失败' : '机会池加载失败'),
    // Repeats the current view without a new round, so an answer still refers to the same request.
    retry: () => void pool.refetch(),
    show,
    refresh: refresh.mutate,
  };
}

/** Themes and their tickers, on the way to research or to a simulated position. */
export function OpportunityPoolPanel() {
  const { opportunities, view, busy, error, retry, show, refresh } = usePool();
  // Typed text is separate from view.keywords: typing alone loads nothing until Enter or the
  // button.
  const [typed, setTyped] = useKept('opportunities/topic', '');
  const paperLoop = useAddToPaperLoop();
  const { category } = view;
  const keywords = typed.trim();
  // The check is needed although the button is disabled for blank text, since Enter in the field
  // calls this too.
  const search = () => keywords && show({ category, keywords });

  return (
    <InvestPageFrame
      title="机会池"
      subtitle="先发现主题和标的，再进入个股研究与 Paper Loop 验证。"
      icon={Gem}
    >
      <div className="space-y-3">
        <div role="group" aria-label="预设主题" className="flex flex-wrap gap-1.5">
          {OPPORTUNITY_PRESET_TOPICS.map((topic) => (
            <Chip
              key={topic}
              pressed={topic === view.keywords}
              onClick={() => {
                setTyped(topic);
                // The topic is passed directly because keywords still holds the text of this
                // render, not what setTyped was just given.
                show({ category, keywords: topic });
              }}
            >
              {topic}
            </Chip>
          ))}
        </div>
        <div className="grid grid-cols-[1fr_auto_auto] gap-2">
          <TextField
            label="主题"
            labelHidden
            placeholder="输入主题，如 AI 算力替代、新能源瓶颈"
            value={typed}
            onChange={setTyped}
            onEnter={search}
          />
          <Button look="primary" busy={busy} disabled={!keywords} onClick={search}>
            {busy ? '搜索中...' : '发现机会'}
          </Button>
          <Button icon={RefreshCw} disabled={busy} onClick={() => refresh({ category, keywords })}>
            刷新研究机会
          </Button>
        </div>
        <Chips
          label="机会类别"
          options={OPPORTUNITY_CATEGORIES}
          value={category}
          onChange={(chosen) => show({ category: chosen, keywords: '' })}
        />
      </div>
      {!busy && (
        <InvestLoadError message={error} partial={opportunities.length > 0} onRetry={retry} />
      )}
      {busy ? (
        <InvestLoadingCard label="机会池加载中..." />
      ) : opportunities.length > 0 ? (
        <Grid of="cards">
          <GrowingList items={opportunities} of="div">
            {(opportunity, index) => (
              <OpportunityCard key={index} opportunity={opportunity} paperLoop={paperLoop} />
            )}
          </GrowingList>
        </Grid>
      ) : (
        !error && <InvestEmptyNote message="暂无机会。输入关键词或点击上方主题生成机会池。" />
      )}
    </InvestPageFrame>
  );
}
