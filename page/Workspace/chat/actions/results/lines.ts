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
import type { ActionKind, OutputOf } from '../kinds/table.ts';

// What an action gave, as its card says it. Where that is a text or a table, `content.ts` reads it.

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

function jobLines({ label, cronExpr, watchPath, watchFileTypes = [] }: ScheduledJob): string[] {
  return [
    `${watchPath ? '文件监控' : '定时任务'}已创建：${label}`,
    ...(cronExpr ? [`定时表达式：${cronExpr}（北京时间）`] : []),
    ...(watchPath ? [`监控: ${watchPath}`] : []),
    ...(watchFileTypes.length > 0 ? [`文件类型: ${watchFileTypes.join(', ')}`] : []),
  ];
}

/** A pipeline that only reshapes files answers with fewer members. */
function pipelineLines({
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

const savedLine = ({ filePath }: { filePath: string }): string[] => [
  `已保存：${fileNameOf(filePath)}`,
];

const LINES: { [Kind in ActionKind]?: (output: OutputOf<Kind>) => string[] } = {
  memory_save: ({ fact }) => [`${fact.key}: ${fact.value}`],
  memory_recall: ({ summary }) => memoryLines(summary),
  offline_hint: ({ text: answer, references }) => [
    answer,
    ...(references.length > 0 ? [`参考：${references.join(', ')}`] : []),
  ],
  schedule: jobLines,
  watch: jobLines,
  pipeline: pipelineLines,
  docgen: savedLine,
  file_write: savedLine,
  app_open: ({ opened }) => [`已打开：${opened}`],
  clipboard_write: ({ length }) => [`已复制 ${length} 个字符`],
  notify: () => ['已提醒'],
  system_notify: () => ['已提醒'],
  kb_query: ({ query = '' }) => [`查询：${query}`],
};

/** Nothing where the output is a text or a table. */
export const linesOf = (kind: string, output: unknown): string[] | undefined =>
  (lookUp(LINES, kind) as ((given: unknown) => string[]) | undefined)?.(output);
