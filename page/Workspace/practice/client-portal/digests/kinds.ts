/*
 * Holds the fixed tables that the digest list and reader draw from: one entry per digest type, and
 * the label and tone of each status. The strings must equal those in the records, since both
 * tables are searched by them.
 */
import {
  ArrowRightLeft,
  ClipboardList,
  FileChartColumn,
  FileLock,
  ListChecks,
  MessageSquareText,
  type LucideIcon,
} from 'lucide-react';
import type { StateLooks } from '#page/ui/data/StateBadge.tsx';
import type { SendTarget } from '../data/records.ts';

export interface DigestType {
  /**
   * Compared with a record's `digest_type` by strict equality.
   */
  id: string;
  label: string;
  description: string;
  icon: LucideIcon;
  /**
   * Either 'all' or a list; the memo's empty list names no one outside the team.
   */
  visibleTo: SendTarget;
}

export const DIGEST_TYPES: DigestType[] = [
  {
    id: 'summary',
    label: '对话摘要',
    description: '时间线、关键决策、待办事项',
    icon: MessageSquareText,
    visibleTo: 'all',
  },
  {
    id: 'meeting_notes',
    label: '会议纪要',
    description: '议程、讨论、决议',
    icon: ClipboardList,
    visibleTo: 'all',
  },
  {
    id: 'action_items',
    label: '行动清单',
    description: '责任人、截止日期、优先级',
    icon: ListChecks,
    visibleTo: 'all',
  },
  {
    id: 'client_report',
    label: '客户报告',
    description: '自动脱敏，仅客户可见',
    icon: FileChartColumn,
    visibleTo: 'all',
  },
  {
    id: 'internal_memo',
    label: '内部备忘',
    description: '仅专业团队可见',
    icon: FileLock,
    visibleTo: [],
  },
  {
    id: 'handover',
    label: '交接文档',
    description: '新成员快速了解上下文',
    icon: ArrowRightLeft,
    visibleTo: 'all',
  },
];

/**
 * The list checks a status against these keys first and falls back to 'draft', so that key has to
 * stay.
 */
export const DIGEST_STATUS: StateLooks = {
  draft: { label: '草稿', tone: 'warn' },
  published: { label: '已发布', tone: 'good' },
  archived: { label: '已归档', tone: 'neutral' },
};
