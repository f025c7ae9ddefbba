/*
 * Supplies the invented figures for two dashboards and turns a card's data into what a stat card
 * draws. A card names its icon and its tab by plain strings; cardProps looks the icon up in the
 * table of the dashboard at hand, which also gives the colour, and makes a click handler from the
 * tab. A card without a tab gets no handler.
 */
import {
  Banknote,
  CircleDollarSign,
  FilePen,
  Gavel,
  Scale,
  Shield,
  TriangleAlert,
  Users,
  type LucideIcon,
} from 'lucide-react';
import type { WorkspaceTabId } from '#page/solutions/tab-ids.ts';
import { lookUp } from '#page/ui/format/index.ts';
import type { Hue } from '#page/ui/look/tone.ts';
import { toTab } from '../../shared/navigation/targets.ts';
import type { TodayCardData } from './api.ts';
import type { StatCardProps } from './parts/stat-cards.tsx';

export const DEMO_NOTE = '数据为演示值，连接后端后自动刷新';

/**
 * The law firm's dashboard finds the card with the id 'deadlines' and puts the number of urgent
 * rows in place of its '0', so that id must stay as it is.
 */
export const LAW_FIRM_DEMO_CARDS: TodayCardData[] = [
  {
    id: 'cases',
    label: '进行中案件',
    value: '8',
    sub: '其中 2 件本月开庭',
    icon: 'scale',
    tab: 'cases',
  },
  {
    id: 'contracts',
    label: '待审合同',
    value: '5',
    sub: '3 份本周到期',
    icon: 'file-signature',
    tab: 'contracts',
  },
  {
    id: 'deadlines',
    label: '紧急截止',
    value: '0',
    sub: '需优先处理',
    icon: 'alert',
    tab: 'cases',
  },
  {
    id: 'billing',
    label: '本月创收',
    value: '12 万',
    sub: '已收 8 万 / 待收 4 万',
    icon: 'dollar',
    tab: 'billing',
  },
];

/**
 * Each icon here has to be a key of LABOR_DISPATCH_ICONS, or the card is drawn with the first
 * entry there.
 */
export const LABOR_DISPATCH_DEMO_CARDS: TodayCardData[] = [
  {
    id: 'employees',
    label: '在岗派遣工',
    value: '156',
    sub: '5 人待入职',
    icon: 'users',
    tab: 'employees',
  },
  {
    id: 'payroll',
    label: '本月待结算',
    value: '¥48.6万',
    sub: '156 人薪资',
    icon: 'banknote',
    tab: 'payroll',
  },
  {
    id: 'compliance',
    label: '合规预警',
    value: '2',
    sub: '合同到期 / 比例超标',
    icon: 'shield',
    tab: 'compliance',
  },
  {
    id: 'disputes',
    label: '待处理纠纷',
    value: '1',
    sub: '仲裁阶段',
    icon: 'gavel',
    tab: 'disputes',
  },
];

/**
 * A table needs at least one entry, since cardProps falls back on the first without checking that
 * there is one.
 */
type CardIcons = Record<string, { icon: LucideIcon; tone: Hue }>;

/**
 * The order matters for the first entry only: an unknown icon name is drawn as the scales in the
 * 'info' colour.
 */
export const LAW_FIRM_ICONS: CardIcons = {
  scale: { icon: Scale, tone: 'info' },
  'file-signature': { icon: FilePen, tone: 'violet' },
  alert: { icon: TriangleAlert, tone: 'bad' },
  dollar: { icon: CircleDollarSign, tone: 'good' },
};

export const LABOR_DISPATCH_ICONS: CardIcons = {
  users: { icon: Users, tone: 'info' },
  banknote: { icon: Banknote, tone: 'good' },
  shield: { icon: Shield, tone: 'warn' },
  gavel: { icon: Gavel, tone: 'bad' },
};

/** How a card is drawn. An icon that the table lacks becomes its first; a tab that doesn't exist, the chat. */
export const cardProps = (card: TodayCardData, icons: CardIcons): StatCardProps => ({
  ...(lookUp(icons, card.icon) ?? Object.values(icons)[0]!),
  label: card.label,
  value: card.value,
  sub: card.sub,
  ...(card.tab && { onClick: toTab(card.tab as WorkspaceTabId) }),
});
