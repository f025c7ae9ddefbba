/*
 * Works out when a limitation period ends and how many days are left. The case type picks a rule,
 * its years are added to the start date, and the end is compared with today's local day. An
 * unknown type comes back as an error object, while an unreadable date throws.
 */
import type { CalcArgs } from '#bridge/calc.ts';
import type { ResultOf } from '#bridge/calculators/index.ts';
import { localDay } from '#bridge/rules/local-day.ts';
import { rowOf } from '../support/values/row-of.ts';
import { parseArgs, str } from './args.ts';
import { STATUTE_RULES } from './rates/limitation.ts';

const DAY = 86_400_000;

/** Calendar dates are counted as UTC midnights, so no clock change can shift them. */
const midnight = (date: string): number => Date.parse(`${date}T00:00:00Z`);
const isoDay = (time: number): string => new Date(time).toISOString().slice(0, 10);
/**
 * The NaN check has to come before isoDay, because toISOString throws on an invalid date. The way
 * back to text catches a day that the parser rolls over, such as February 30 turning into March 2.
 */
const isDate = (text: string): boolean =>
  /^\d{4}-\d\d-\d\d$/.test(text) &&
  !Number.isNaN(midnight(text)) &&
  isoDay(midnight(text)) === text;

/** The same day years later; without such a day the last one of the month (《民法典》第202条). */
function yearsLater(date: string, years: number): string {
  // Only the year is replaced: 2024-02-29 plus 3 gives 2027-02-29, which doesn't exist and becomes
  // 2027-02-28.
  const there = `${Number(date.slice(0, 4)) + years}${date.slice(4)}`;
  return isDate(there) ? there : there.replace(/-29$/, '-28');
}

function noteFor(type: string, expired: boolean): string | undefined {
  if (expired) return '已过诉讼时效，但对方未提出抗辩的，法院仍可受理';
  // The 20 years run on whatever is claimed meanwhile.
  return type === 'longest' ? undefined : '诉讼时效可因主张权利、提起诉讼等中断事由而重新起算';
}

export function handleCalcStatute(args: CalcArgs, now = new Date()): ResultOf<'calc_statute'> {
  const flags = parseArgs<'calc_statute'>(args);
  const type = str(flags.get('case-type'));
  const rule = rowOf(STATUTE_RULES, type);
  if (!rule) {
    return { error: `不支持的案件类型: ${type}，可选: ${Object.keys(STATUTE_RULES).join(', ')}` };
  }
  const start = str(flags.get('start-date'));
  if (!isDate(start)) throw new Error(`起算日期无效: ${start}，格式为 YYYY-MM-DD`);

  const end = yearsLater(start, rule.years);
  const today = localDay(now);
  // The end day itself still counts: 0 days left is not expired, -1 is.
  const left = Math.round((midnight(end) - midnight(today)) / DAY);
  const expired = left < 0;
  return {
    case_type: type,
    case_type_label: rule.label,
    start_date: start,
    expire_date: end,
    today,
    remaining_days: left,
    status: expired ? '已过期' : left <= 30 ? '即将到期（≤30天）' : '有效',
    expired,
    statute_years: rule.years,
    legal_basis: rule.basis,
    note: noteFor(type, expired),
  };
}
