/*
 * Holds the cases that the case board shows, grouped by stage, and the shape of one case. The data
 * is constant: the panel derives its totals from it at each drawing and keeps no copy.
 */
import { Archive, FileClock, Gavel, Scale, type LucideIcon } from 'lucide-react';
import type { Hue } from '#page/ui/look/tone.ts';

export interface CaseBoardItem {
  /**
   * The React key of the card within its column.
   */
  id: string;
  name: string;
  caseType: string;
  lawyer: string;
  /** To the next deadline. */
  daysLeft?: number;
  /** Without the currency sign; empty where no sum is in dispute. */
  amount: string;
  /**
   * Set by hand and not derived from the days: c1 is urgent with 5 days left, c4 is not with 7. It
   * colours the deadline and feeds the urgent total.
   */
  urgent: boolean;
}

/**
 * The ID is the column's key, and "closed" has a meaning of its own: the panel leaves that column
 * out of the active cases.
 */
interface CaseBoardColumn {
  id: string;
  title: string;
  icon: LucideIcon;
  color: Hue;
  cases: CaseBoardItem[];
}

/**
 * Columns appear in this order. Amounts are text with their unit, such as 28 万, and can't be
 * summed as they stand.
 */
export const CASE_BOARD_SAMPLE: CaseBoardColumn[] = [
  {
    id: 'pending',
    title: '待立案',
    icon: FileClock,
    color: 'orange',
    cases: [
      {
        id: 'c1',
        name: '赵某借贷纠纷',
        caseType: '民间借贷',
        lawyer: '陈律师',
        daysLeft: 5,
        amount: '28 万',
        urgent: true,
      },
      {
        id: 'c2',
        name: 'YY货款纠纷',
        caseType: '买卖合同',
        lawyer: '刘律师',
        amount: '15 万',
        urgent: false,
      },
    ],
  },
  {
    id: 'active',
    title: '进行中',
    icon: Scale,
    color: 'info',
    cases: [
      {
        id: 'c3',
        name: '张某劳动仲裁',
        caseType: '劳动争议',
        lawyer: '陈律师',
        daysLeft: 3,
        amount: '12 万',
        urgent: true,
      },
      {
        id: 'c4',
        name: 'XX工程款纠纷',
        caseType: '建设工程',
        lawyer: '周律师',
        daysLeft: 7,
        amount: '180 万',
        urgent: false,
      },
      {
        id: 'c5',
        name: '孙某离婚纠纷',
        caseType: '婚姻家事',
        lawyer: '刘律师',
        daysLeft: 14,
        amount: '',
        urgent: false,
      },
    ],
  },
  {
    id: 'judgment',
    title: '待判决',
    icon: Gavel,
    color: 'violet',
    cases: [
      {
        id: 'c6',
        name: '吴某欠款纠纷',
        caseType: '债权债务',
        lawyer: '周律师',
        daysLeft: 28,
        amount: '50 万',
        urgent: false,
      },
    ],
  },
  {
    id: 'closed',
    title: '已结案',
    icon: Archive,
    color: 'good',
    cases: [
      {
        id: 'c7',
        name: '郑某工伤索赔',
        caseType: '工伤赔偿',
        lawyer: '陈律师',
        amount: '8.5 万',
        urgent: false,
      },
      {
        id: 'c8',
        name: 'ZZ商标纠纷',
        caseType: '商标侵权',
        lawyer: '刘律师',
        amount: '35 万',
        urgent: false,
      },
    ],
  },
];
