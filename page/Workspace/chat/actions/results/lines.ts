import {
  PROFILE_LABELS,
  TAXPAYER_LABELS,
  valueOfFact,
  type MemorySummary,
} from '#bridge/records/memory.ts';
import type { PipelineResult } from '#bridge/records/pipeline.ts';
import type { ScheduledJob } from '#bridge/records/scheduler.ts';
import { text } from '#page/service/requests/schema.ts';
import { fileNameOf, formatPercent, lookUp } from '#page/ui/format/index.ts';

// What an action gave, in words. Where that is a text or a table, `content.ts` reads it.

/** What is known of the user, then what is remembered with some confidence. */
export function memoryLines({ profile, recentFacts }: MemorySummary): string[] {
  const known = Object.entries(profile)
    .filter(([, value]) => text(value))
    .map(
      ([key, value]) =>
        `${lookUp(PROFILE_LABELS, key) ?? key}: ${lookUp(TAXPAYER_LABELS, value) ?? text(value)}`,
    );
  const facts = recentFacts
    .filter(({ confidence }) => confidence >= 0.5)
    .slice(0, 8)
    .map((fact) => `${fact.key}: ${valueOfFact(fact)} (${formatPercent(fact.confidence)})`);
  return [...known, ...facts];
}

export function jobLines({
  label,
  cronExpr,
  watchPath,
  watchFileTypes = [],
}: ScheduledJob): string[] {
  return [
    `${watchPath ? '文件监控' : '定时任务'}已创建：${label}`,
    ...(cronExpr ? [`定时表达式：${cronExpr}（北京时间）`] : []),
    ...(watchPath ? [`监控: ${watchPath}`] : []),
    ...(watchFileTypes.length > 0 ? [`文件类型: ${watchFileTypes.join(', ')}`] : []),
  ];
}

/** A pipeline that only reshapes files answers with fewer members. */
export function pipelineLines({
  name,
  stepResults = [],
  outputFiles = [],
  warnings = [],
}: Partial<PipelineResult>): string[] {
  return [
    `${name || '数据管道'}已完成`,
    ...stepResults.map(({ label }) => `✓ ${label}`),
    ...outputFiles.map((path) => `输出文件：${fileNameOf(path)}`),
    ...warnings,
  ];
}
