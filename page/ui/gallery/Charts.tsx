import { BarChart, LineChart, RingChart } from '../charts/index.tsx';
import { restColor } from '../charts/chart-look.ts';
import { formatChartAxisAmount, formatYuan, shorten } from '../format/index.ts';

const months = [184, 140, 198, 201, 232, 348, 224, 219, 248, 301, 412, 287].map((gmv, index) => ({
  month: `2026-${String(index + 1).padStart(2, '0')}`,
  gmv: gmv * 10_000,
  income: gmv * 1200,
}));

const tasks = [
  { name: '月度薪资结算', manual: 5400, assisted: 320 },
  { name: '增值税申报表填写与复核', manual: 3900, assisted: 410 },
  { name: '合同审查', manual: 2700, assisted: 150 },
];

const layers = [
  { name: '能源', score: 3.1 },
  { name: '芯片', score: 4.6 },
  { name: '封装', score: 4.1 },
  { name: '网络', score: 2.8 },
  { name: '模型', score: 2.2 },
  { name: '应用', score: 1.7 },
];

export function Charts() {
  return (
    <div className="grid grid-cols-[repeat(auto-fit,minmax(20rem,1fr))] gap-4">
      <LineChart
        title="月度趋势"
        summary="2026 年每月 GMV 和佣金收入，11 月最高"
        rows={months}
        label={({ month }) => month.slice(5)}
        detail={({ month }) => month}
        series={[
          { name: 'GMV', value: ({ gmv }) => gmv },
          { name: '佣金收入', value: ({ income }) => income },
        ]}
        axis={formatChartAxisAmount}
        format={formatYuan}
      />
      <RingChart
        title="佣金账龄分布"
        summary="已收款 68%，已开票 15%，草稿 10%，已确认 8%"
        slices={[
          { name: '草稿', value: 10, color: restColor },
          { name: '已确认', value: 8 },
          { name: '已开票', value: 15 },
          { name: '已收款', value: 68 },
        ]}
      />
      <BarChart
        title="各任务效率明细"
        summary="三项任务的人工耗时和 Kiv 耗时"
        across
        rows={tasks}
        label={({ name }) => shorten(name, 8)}
        detail={({ name }) => name}
        series={[
          { name: '人工', value: ({ manual }) => manual },
          { name: 'Kiv', value: ({ assisted }) => assisted },
        ]}
        axis={(seconds) => `${Math.round(seconds / 60)}分钟`}
      />
      <BarChart
        title="价值链瓶颈评分"
        summary="六层评分，芯片最高"
        rows={layers}
        label={({ name }) => name}
        series={[{ name: '评分', value: ({ score }) => score }]}
        range={[0, 5]}
        colorOf={({ score }) => (score > 4.5 ? 'var(--warn)' : undefined)}
      />
      <LineChart
        filled
        axisNames={{ x: '查询次数', y: '检索权重' }}
        title="暖启动曲线"
        summary="检索权重随查询次数上升"
        rows={months}
        label={({ month }) => month.slice(5)}
        series={[{ name: '权重', value: ({ gmv }) => gmv / 4_200_000 }]}
        axis={(value) => value.toFixed(1)}
      />
    </div>
  );
}
