import { Badge } from '#page/ui/data/Badge.tsx';
import { lookUp } from '#page/ui/format/index.ts';
import type { Hue } from '#page/ui/look/tone.ts';

interface Props {
  status: string;
  tones: Record<string, Hue>;
  otherwise?: Hue;
}

const WORDS: Record<string, string> = {
  preparation: '筹备中',
  planning: '计划阶段',
  fieldwork: '现场审计',
  reporting: '报告阶段',
  completed: '已完成',
  pending: '待核查',
  pass: '通过',
  issue: '有问题',
  fail: '未通过',
  draft: '草稿',
  reviewed: '已复核',
  final: '已定稿',
  critical: '严重',
  major: '重要',
  minor: '一般',
};

/** A status that isn't known here keeps the service's own word. */
export const statusWord = (status: string): string => lookUp(WORDS, status) ?? status;

/** A status, coloured by a table. */
export const StatusKey = ({ status, tones, otherwise = 'neutral' }: Props) => (
  <Badge tone={lookUp(tones, status) ?? otherwise}>{statusWord(status) || '—'}</Badge>
);
