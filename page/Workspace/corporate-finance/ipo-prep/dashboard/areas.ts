/*
 * Defines the cards of the project dashboard as data: where each leads, how its status line is
 * made and which initialisation it offers. The dashboard calls status with whatever summary it
 * has, possibly none, so the functions here must cope with missing parts.
 */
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

/**
 * Without initialise a card gets no initialise button, only the one that opens its view.
 */
interface DashboardArea {
  view: WorkArea;
  title: string;
  icon: LucideIcon;
  /**
   * The argument is undefined until the summary has loaded.
   */
  status: (summary?: Partial<IpoDashboardSummary>) => string;
  initialise?: InitialiseKey;
}

/** 共 12 项 · 75% 通过 */
export const progressLine = (
  total: number | undefined,
  unit: string,
  rate: number | undefined,
  verb: string,
  isDemo = false,
) =>
  total === undefined || rate === undefined
    ? '—'
    : `共 ${total} ${unit} · ${rate}% ${verb}${isDemo ? '（演示）' : ''}`;

/**
 * The order here is the order of the cards on the dashboard.
 */
export const IPO_DASHBOARD_AREAS: DashboardArea[] = [
  {
    view: 'compliance',
    title: '合规自检',
    icon: ShieldCheck,
    // The default {} matters: destructuring undefined would throw on the first render. With it
    // compliance is undefined, both figures are too, and progressLine gives a dash.
    status: ({ compliance } = {}) =>
      progressLine(compliance?.total, '项', compliance?.pass_rate, '通过', compliance?.is_demo),
    initialise: 'compliance/diagnose',
  },
  {
    view: 'prospectus',
    title: '招股书章节',
    icon: BookOpen,
    status: ({ prospectus } = {}) =>
      progressLine(prospectus?.total, '项', prospectus?.approved_rate, '完成', prospectus?.is_demo),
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
