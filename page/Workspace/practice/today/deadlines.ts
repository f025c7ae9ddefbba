import { formatMonthDay } from '#page/ui/format/index.ts';

/** One row of a dashboard's dated list. */
export interface DeadlineItem {
  name?: string;
  /** In the law firm's list, in place of `name`. */
  caseName?: string;
  /** The law firm's is shown as it is; the others are keys of a dashboard's kinds. */
  type?: string;
  /** As it is shown. */
  date: string;
  /** 0 all through the due day. Missing when the day isn't known here. */
  daysLeft?: number;
  urgent: boolean;
}

export const countUrgent = (items: DeadlineItem[]): number =>
  items.filter(({ urgent }) => urgent).length;

const fullDate = (date: Date) => `${date.getFullYear()}年${formatMonthDay(date)}`;

/** By the calendar, so that neither the hour nor a change to summer time moves a count. */
const dayNumber = (date: Date) =>
  Date.UTC(date.getFullYear(), date.getMonth(), date.getDate()) / 86_400_000;

interface Filing {
  name: string;
  /** Rising, from 1. */
  months: number[];
  day: number;
  urgentWithin: number;
}

function nextDue(filings: Filing[], now: Date, write: (date: Date) => string): DeadlineItem[] {
  return filings
    .map(({ name, months, day, urgentWithin }) => {
      const due = [now.getFullYear(), now.getFullYear() + 1]
        .flatMap((year) => months.map((month) => new Date(year, month - 1, day)))
        .find((date) => dayNumber(date) >= dayNumber(now))!;
      const daysLeft = dayNumber(due) - dayNumber(now);
      return { name, date: write(due), daysLeft, urgent: daysLeft <= urgentWithin };
    })
    .toSorted((a, b) => a.daysLeft - b.daysLeft);
}

const EVERY_MONTH = [1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12];

const MAINLAND_FILINGS: Filing[] = [
  { name: '稅務申報', months: EVERY_MONTH, day: 15, urgentWithin: 3 },
  // Within 15 days after the quarter ends (企业所得税法 第五十四条).
  { name: '企业所得税季度预缴', months: [1, 4, 7, 10], day: 15, urgentWithin: 5 },
  { name: '个税代扣代缴', months: EVERY_MONTH, day: 15, urgentWithin: 3 },
];

/** Each is due a month after it is issued (《稅務條例》第 51 條); the department may name a later day. */
const HONG_KONG_FILINGS: Filing[] = [
  // With an extension the day depends on the client's year end.
  { name: '利得稅報稅表 (BIR51/52)，未獲延期的客戶', months: [5], day: 1, urgentWithin: 14 },
  { name: '僱主報稅表 (BIR56A)', months: [5], day: 1, urgentWithin: 14 },
  { name: '個別人士報稅表 (BIR60)', months: [6], day: 2, urgentWithin: 14 },
  { name: '個別人士報稅表 (BIR60)，電子提交', months: [7], day: 2, urgentWithin: 14 },
];

/** Every certificate runs from the day on which its business began or was last registered. */
const REGISTRATION: DeadlineItem = {
  name: '商業登記證續期',
  date: '按各客戶證書上的屆滿日',
  urgent: false,
};

export const financeTaxDeadlines = (now = new Date()): DeadlineItem[] =>
  nextDue(MAINLAND_FILINGS, now, formatMonthDay);

export const hkTaxDeadlines = (now = new Date()): DeadlineItem[] => [
  ...nextDue(HONG_KONG_FILINGS, now, fullDate),
  REGISTRATION,
];

/** In the demonstration lists only the kind of date is fixed: so many days on, or a day of next month. */
const dated = (now: Date, date: Date) => {
  const daysLeft = dayNumber(date) - dayNumber(now);
  return { date: formatMonthDay(date), daysLeft, urgent: daysLeft <= 3 };
};

const inDays = (now: Date, days: number) =>
  dated(now, new Date(now.getFullYear(), now.getMonth(), now.getDate() + days));

const nextMonth = (now: Date, day: number) =>
  dated(now, new Date(now.getFullYear(), now.getMonth() + 1, day));

export const lawFirmDemoDeadlines = (now = new Date()): DeadlineItem[] =>
  [
    { caseName: '张某劳动仲裁案', type: '举证期限', ...inDays(now, 3) },
    { caseName: 'XX建设工程合同纠纷', type: '开庭日期', ...inDays(now, 7) },
    { caseName: '李某债务纠纷', type: '答辩截止', ...nextMonth(now, 1) },
    { caseName: '王某侵权责任案', type: '诉讼时效', ...nextMonth(now, 15) },
  ].toSorted((a, b) => a.daysLeft - b.daysLeft);

export function laborDispatchDemoDeadlines(now = new Date()): DeadlineItem[] {
  // Wages that are due early in a month are those of the month before.
  const earned = new Date(now.getFullYear(), now.getMonth(), now.getDate() - 10);
  return [
    { name: '张某某劳动合同到期', type: 'contract', ...inDays(now, 3) },
    {
      name: `${earned.getMonth() + 1}月薪资结算截止`,
      type: 'settlement',
      ...inDays(now, 5),
      urgent: true,
    },
    { name: '李某某试用期届满', type: 'contract', ...inDays(now, 7) },
    { name: '季度派遣比例合规申报', type: 'compliance', ...nextMonth(now, 15) },
    { name: '王某某社保转移截止', type: 'compliance', ...nextMonth(now, 20) },
  ];
}

export const investDemoEvents = (now = new Date()): DeadlineItem[] => [
  { name: '宁德时代（300750）年报发布', type: 'earnings', ...inDays(now, 2) },
  { name: '美联储公布利率决议', type: 'macro', ...inDays(now, 1) },
  { name: 'AI算力行业深度研报 截止', type: 'report', ...inDays(now, 5) },
  { name: '季度策略报告交付', type: 'report', ...nextMonth(now, 8) },
  { name: '月度持仓检视', type: 'review', ...nextMonth(now, 1) },
];
