import type { CostBenefitReport } from '#bridge/records/efficiency.ts';
import { downloadWithToast } from '#page/files/download.ts';
import { formatFixed, today, toNumber } from '#page/ui/format/index.ts';

/** 999ms, 1.0秒, 12.5分钟, 1.0小时 */
export function formatDurationMs(value: number): string {
  const ms = toNumber(value);
  if (ms < 1000) return `${ms}ms`;
  if (ms < 60_000) return `${formatFixed(ms / 1000, 1)}秒`;
  if (ms < 3_600_000) return `${formatFixed(ms / 60_000, 1)}分钟`;
  return `${formatFixed(ms / 3_600_000, 1)}小时`;
}

export function exportEfficiencyReport(report: CostBenefitReport): Promise<boolean> {
  const lines = [
    `Kiv 效率报告 — ${report.period}`,
    `方案: ${report.solutionId}`,
    `总操作: ${report.taskCount} 次`,
    `人工总耗时: ${formatDurationMs(report.totalManualMs)}`,
    `Kiv 总耗时: ${formatDurationMs(report.totalAssistedMs)}`,
    `节省: ${formatDurationMs(report.savedMs)} (${report.savedPercent}%)`,
    '',
    '任务明细:',
    ...report.tasks.map(({ name, avgManualMs, avgAssistedMs, savedPercent, count }) => {
      const times = `${formatDurationMs(avgManualMs)} → ${formatDurationMs(avgAssistedMs)}`;
      return `  ${name}: ${times} (省 ${savedPercent}%, ${count}次)`;
    }),
    '',
    '人工耗时按同类任务的通常用时估算。',
  ];
  const file = new Blob([lines.join('\n')], { type: 'text/plain' });
  return downloadWithToast(file, `Kiv效率报告_${today()}.txt`);
}
