/*
 * Counts the seconds since a start time and adds a hint once the wait gets long.
 */
import { memo } from 'react';
import { Status } from '#page/ui/data/Status.tsx';
import { useNow } from '#page/ui/states/use-now.ts';

/**
 * Longest first, because find takes the first threshold reached: at 50 s, 90 fails and 45 matches.
 * Below 20 s there is no hint.
 */
const HINTS: [fromSeconds: number, hint: string][] = [
  [90, '后端处理耗时较长，请耐心等待…'],
  [45, '正在等待 AI 响应，大文件/复杂任务较慢…'],
  [20, '正在处理中…'],
];

export const ElapsedTimer = memo(function ElapsedTimer({ startMs }: { startMs: number }) {
  const seconds = Math.max(0, Math.floor((useNow(1000) - startMs) / 1000));
  const hint = HINTS.find(([from]) => seconds >= from)?.[1];
  return (
    <Status tone="info" live>
      <span className="tabular-nums">{seconds}s</span>
      {hint}
    </Status>
  );
});
