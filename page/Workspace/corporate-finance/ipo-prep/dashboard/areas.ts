import {
  BookOpen,
  ClipboardList,
  FileCheck,
  Network,
  ShieldCheck,
  type LucideIcon,
} from 'lucide-react';
import type { InitialiseKey, IpoDashboardSummary } from '../api.ts';

export type WorkArea = 'compliance' | 'prospectus' | 'dd' | 'equity-chart' | 'audit-report';

interface DashboardArea {
  view: WorkArea;
  title: string;
  icon: LucideIcon;
  status: (summary: IpoDashboardSummary | undefined) => string;
  initialise?: InitialiseKey;
}

/** 共 12 项 · 75% 通过 */
export const progressLine = (
  total: number | undefined,
  unit: string,
  rate: number | undefined,
  verb: string,
) => (total === undefined || rate === undefined ? '—' : `共 ${total} ${unit} · ${rate}% ${verb}`);

export const IPO_DASHBOARD_AREAS: DashboardArea[] = [
  {
    view: 'compliance',
    title: '合规自检',
    icon: ShieldCheck,
    status: (summary) =>
      progressLine(summary?.compliance.total, '项', summary?.compliance.pass_rate, '通过'),
    initialise: 'compliance/diagnose',
  },
  {
    view: 'prospectus',
    title: '招股书章节',
    icon: BookOpen,
    status: (summary) =>
      progressLine(summary?.prospectus.total, '项', summary?.prospectus.approved_rate, '完成'),
    initialise: 'prospectus/init',
  },
  {
    view: 'dd',
    title: '尽职调查',
    icon: ClipboardList,
    status: () => '点击查看',
    initialise: 'due-diligence/init',
  },
  { view: 'equity-chart', title: '股权架构图', icon: Network, status: () => '生成 SVG' },
  { view: 'audit-report', title: '审计报告', icon: FileCheck, status: () => 'AI 起草 + 导出' },
];
