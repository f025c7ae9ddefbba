/*
 * Prepares three charts from the insights: blend by turn, volatility by expert, and retrieval
 * weight by query count. The first two turn a record into one line per entry and share
 * `linesOver`, which asks each line for its value at a point. The third draws its rows directly.
 */
import { expertTitle } from '#page/solutions/lookups/agent-names.ts';
import { formatFixed, formatFixedOrDash, lookUp } from '#page/ui/format/index.ts';
import { InsightChart, linesOver, type InsightLine } from './InsightChart.tsx';
import { TURNS, type Insights } from './records.ts';

const ENV_LABELS = { default: '默认', development: '开发', production: '生产' };
const ENV_COLORS = { default: '#a78bfa', development: '#22d3ee', production: '#f472b6' };
const VOLATILITY_PALETTE = ['#f97316', '#06b6d4', '#a3e635', '#e879f9', '#facc15', '#fb923c'];

export function AnnealingChart({ schedules }: Pick<Insights, 'schedules'>) {
  // An unknown environment keeps its own name and turns grey. Without a horizon the legend drops
  // the bracket.
  const lines = Object.entries(schedules).map(([env, { horizon, curve }]): InsightLine => {
    const label = lookUp(ENV_LABELS, env) ?? env;
    return {
      label,
      name: horizon === undefined ? label : `${label} (范围=${horizon})`,
      color: lookUp(ENV_COLORS, env) ?? '#888',
      // The chart always spans `TURNS` points. A curve that is shorter gives undefined beyond its
      // end, not 0.
      value: (turn) => curve[turn]?.blend,
    };
  });
  return (
    <InsightChart
      title="P1+I1：退火调度"
      {...linesOver(TURNS, lines)}
      axisNames={{ x: '轮次', y: '混合度' }}
      range={[0, 0.6]}
      detail={(turn) => `第 ${turn} 轮`}
      footnote="开发环境探索更多，生产环境更快收敛"
    />
  );
}

export function VolatilityChart({
  expert_volatility,
  domain_avg_volatility,
}: Insights['volatility']) {
  // The keys aren't needed for the two figures drawn from this list, the number of points and of
  // experts due.
  const experts = Object.values(expert_volatility);
  // Colours go by place and start over after six, so a seventh expert shares the first one's
  // colour.
  const lines = Object.entries(expert_volatility).map(
    ([expert, { volatility, recent_volatility_series }], place): InsightLine => {
      const label = expertTitle('', expert);
      return {
        label,
        name: volatility === undefined ? label : `${label} (波动=${formatFixed(volatility, 3)})`,
        color: VOLATILITY_PALETTE[place % VOLATILITY_PALETTE.length]!,
        // Unlike the blend above, a missing point counts as 0, so a series shorter than the
        // longest drops to the base line.
        value: (point) => recent_volatility_series[point] ?? 0,
      };
    },
  );
  // The longest series sets the width; the sample's seven values give points 0 to 6. The leading 0
  // covers an answer without experts, where the maximum of nothing would be -Infinity.
  const points = Math.max(0, ...experts.map((expert) => expert.recent_volatility_series.length));
  // Whatever isn't exactly "low" counts as due, an empty priority included. The sample's medium
  // and high make 2.
  const due = experts.filter(({ iteration_priority }) => iteration_priority !== 'low').length;
  return (
    <InsightChart
      title="P4：专家波动性（EWMA）"
      {...linesOver(points, lines)}
      axisNames={{ x: '时间窗', y: 'EWMA 波动率' }}
      detail={(point) => `窗口 ${point}`}
      footnote={`领域平均波动率：${formatFixedOrDash(domain_avg_volatility, 4)} · ${due} 位专家需迭代`}
    />
  );
}

export function WarmupChart({ maturity, gate, warmup_curve }: Insights['maturity']) {
  // Only "production" is translated. Another stage such as "beta" is shown as it came, and an
  // empty one as a dash.
  const stage = maturity === 'production' ? '生产' : maturity || '—';
  return (
    <InsightChart
      title="P2：知识库暖启动曲线"
      filled
      rows={warmup_curve}
      label={({ query_count }) => String(query_count)}
      series={[{ name: '权重', value: ({ weight }) => weight, color: '#34d399' }]}
      axisNames={{ x: '查询次数', y: '检索权重' }}
      range={[0, 1.1]}
      detail={({ query_count }) => `第 ${query_count} 次查询`}
      tip={({ weight }) => `权重：${formatFixedOrDash(weight, 3)}`}
      footnote={`成熟度：${stage} | 冷却：${gate.cooldown_turns ?? '?'} 轮`}
    />
  );
}
