/*
 * Shows the simulated trades as a board: summary figures, a list of loops beside the details of
 * the selected one, and the returns by pillar combination. The parent owns the selection and the
 * running action; the board works out which loop is selected and which replay belongs to it, and
 * reports presses through callbacks. Loops are required for anything but the empty note, whereas
 * metrics may be missing, in which case some figures are counted from the loops.
 */
import { Button } from '#page/ui/actions/Button.tsx';
import { Badge } from '#page/ui/data/Badge.tsx';
import { StatRow } from '#page/ui/data/StatTile.tsx';
import { Card } from '#page/ui/layout/Card.tsx';
import { ListRow } from '#page/ui/layout/ListRow.tsx';
import { Section } from '#page/ui/layout/Section.tsx';
import { formatCount, formatPercentPoints, inWords, toPercentText } from '../client/display.ts';
import { InvestEmptyNote, InvestStatCard } from '../client/frame.tsx';
import { BACKFILL_ALL, DAILY_MARK } from './api.ts';
import { holdsMore, latestMark } from './marks.ts';
import { MarkReturn, PaperLoopDetail } from './PaperLoopDetail.tsx';
import type { PaperLoop, PaperLoopMetrics } from './records.ts';

const TITLE = '逐只模拟交易验证看板';
/**
 * The word 真实 is swapped for 演示 when the selected loop is a demo, so a rewording has to keep it or
 * change the `replace` below as well.
 */
const ABOUT = '候选股票进入 Paper Loop 后，按真实收盘价回放，观察收益、超额收益、回撤和质量门。';

const VERDICTS = {
  excellent: '通过',
  needs_improvement: '需改进',
  insufficient_sample: '样本不足',
  no_data: '无样本',
};
/**
 * Without metrics the caller passes an empty verdict; whenever `inWords` yields no text the gate
 * reads 待评估.
 */
const qualityGateLabel = (verdict: string) => inWords(VERDICTS, verdict) || '待评估';

/**
 * Also supplies the caption for the active count in the figures, so badge and figure use the same
 * word.
 */
const STATES = { active: '持仓中', closed: '已平仓' };
const isActive = (loop: PaperLoop) => loop.status === 'active';

interface BoardFiguresProps {
  loops: PaperLoop[];
  metrics: PaperLoopMetrics | undefined;
}

function BoardFigures({ loops, metrics }: BoardFiguresProps) {
  // Counts from the service win, and the loops fill in for the missing ones: three loops with two
  // marks each give 3 trades and 6 marks. The trading days and the performance figures have no
  // such substitute.
  const counts = metrics?.loop_counts;
  return (
    <StatRow>
      <InvestStatCard
        label="模拟单"
        value={formatCount(counts?.total ?? loops.length)}
        sub={`${STATES.active} ${formatCount(counts?.active ?? loops.filter(isActive).length)}`}
      />
      <InvestStatCard
        label="Mark 样本"
        value={formatCount(counts?.total_marks ?? loops.flatMap(({ marks }) => marks).length)}
        sub={`${formatCount(counts?.distinct_mark_days)} 个交易日`}
      />
      <InvestStatCard
        label="胜率"
        value={toPercentText(metrics?.performance.win_rate_pct)}
        sub="按最新 mark 统计"
      />
      <InvestStatCard
        label="平均超额收益"
        value={formatPercentPoints(metrics?.performance.avg_excess_return_pct)}
        sub="相对基准"
      />
      <InvestStatCard
        label="质量门"
        value={qualityGateLabel(metrics?.quality_gate.verdict ?? '')}
        sub={metrics?.quality_gate.summary || '—'}
      />
    </StatRow>
  );
}

/**
 * Content of one row in the list. Any status other than 'active' gets the neutral badge, and the
 * return is that of the loop's latest mark.
 */
function LoopSummary({ loop }: { loop: PaperLoop }) {
  return (
    <>
      <span className="flex items-center justify-between gap-2">
        <span className="truncate font-strong">{loop.ticker || '—'}</span>
        <Badge tone={isActive(loop) ? 'good' : 'neutral'}>
          {inWords(STATES, loop.status) || '—'}
        </Badge>
      </span>
      <span className="grid grid-cols-[4fr_3fr_4fr] gap-1 text-caption wrap-anywhere text-muted tabular-nums *:grid">
        <span>
          入场 <span className="text-fg">{loop.entry_price || '—'}</span>
        </span>
        <span>
          Mark <span className="text-fg">{formatCount(loop.mark_count)}</span>
        </span>
        <span className="text-right">
          收益 <MarkReturn mark={latestMark(loop)} />
        </span>
      </span>
    </>
  );
}

function PillarCombos({ metrics }: Pick<BoardFiguresProps, 'metrics'>) {
  // Missing metrics and an empty list are treated alike: the whole section, title included, is
  // left out. Otherwise the first three combinations fill the three columns.
  const combos = metrics?.four_pillar_attribution.pillar_combo_outperformance ?? [];
  if (combos.length === 0) return null;
  return (
    <Section title="四柱组合归因">
      <Card>
        <div className="grid grid-cols-3 gap-4 wrap-anywhere tabular-nums">
          {combos.slice(0, 3).map((combo, index) => (
            <div key={index}>
              <h3 className="font-strong">{combo.combo || '—'}</h3>
              <p className="text-caption text-muted">
                样本 {formatCount(combo.sample_count)} · 跑赢率{' '}
                {toPercentText(combo.benchmark_win_rate_pct)}
              </p>
              <p>平均超额 {formatPercentPoints(combo.avg_excess_return_pct)}</p>
            </div>
          ))}
        </div>
      </Card>
    </Section>
  );
}

interface PaperLoopBoardProps extends BoardFiguresProps {
  /** What the last replay shows. */
  replays: PaperLoop[];
  /** The key of the action that runs; else ''. */
  actionLoading: string;
  onDailyMark: () => void;
  onBackfillAll: () => void;
  onBackfillLoop: (id: string, ticker: string) => void;
  /**
   * Held by the parent and '' before the first choice; it may also name a loop that is no longer
   * in the list.
   */
  selectedId: string;
  onSelect: (id: string) => void;
}

export function PaperLoopBoard(props: PaperLoopBoardProps) {
  const { loops, metrics, actionLoading, selectedId, onSelect } = props;
  // The test of `selectedId` keeps '' from matching a loop whose own id is empty. With no choice,
  // or an id that is gone, the first loop is taken, so `selected` is undefined just when `loops`
  // is empty.
  const selected = loops.find((loop) => selectedId && loop.id === selectedId) ?? loops[0];
  if (!selected) {
    return (
      <Section title={TITLE}>
        <InvestEmptyNote message="还没有 Paper Loop 样本。先从候选池创建模拟单，再执行历史回放或每日 Mark。" />
      </Section>
    );
  }
  // Any running action disables both buttons, so a second one cannot be started from them, but
  // just the button whose key matches shows the busy text. While the daily mark runs, the replay
  // button is disabled and keeps its usual label.
  const button = (key: string, text: string, busyText: string, onClick: () => void) => (
    <Button
      size="small"
      busy={actionLoading === key}
      disabled={actionLoading !== ''}
      onClick={onClick}
    >
      {actionLoading === key ? busyText : text}
    </Button>
  );

  // The current row is found by comparing objects and not ids, so the first loop is marked even
  // while `selectedId` is ''. At most twelve loops are listed, though the figures get all of them.
  // A replay reaches the detail if it has a non-empty id, the id is that of the selected loop and
  // `holdsMore` prefers it; otherwise the detail gets undefined and has just the loop to go by.
  return (
    <>
      <Section
        title={TITLE}
        aside={
          <>
            {button(DAILY_MARK.key, 'A股每日 Mark', 'Mark 中...', props.onDailyMark)}
            {button(BACKFILL_ALL.key, '全部历史回放', '回放中...', props.onBackfillAll)}
          </>
        }
      >
        <div className="space-y-3">
          <p className="text-muted">{selected.is_demo ? ABOUT.replace('真实', '演示') : ABOUT}</p>
          <BoardFigures loops={loops} metrics={metrics} />
          <Card flush>
            <div className="grid grid-cols-[12rem_minmax(0,1fr)] divide-x divide-line">
              <ul aria-label="模拟单" className="space-y-1 p-2">
                {loops.slice(0, 12).map((loop, index) => (
                  <ListRow key={index} current={loop === selected} onOpen={() => onSelect(loop.id)}>
                    <LoopSummary loop={loop} />
                  </ListRow>
                ))}
              </ul>
              <PaperLoopDetail
                loop={selected}
                replay={props.replays.find(
                  (one) => one.id && one.id === selected.id && holdsMore(one, selected),
                )}
                actionLoading={actionLoading}
                onBackfillLoop={props.onBackfillLoop}
              />
            </div>
          </Card>
        </div>
      </Section>
      <PillarCombos metrics={metrics} />
    </>
  );
}
