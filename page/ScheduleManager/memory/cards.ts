/*
 * Decides how each entry of a task's accumulated context is to be shown, and supplies the figures
 * for it. `buildMemoryCards` goes through the context, lets `inferCardType` choose a type from key
 * and value, and adds past readings from the snapshots to plain numbers. The other functions turn
 * stored values into times, labels, changes and texts for display. Nothing here keeps state.
 */
import { formatFixed } from '#page/ui/format/index.ts';
import type { BusinessMemoryState, MemorySnapshot } from '../client/records.ts';

export interface MemoryCard {
  type: 'countdown' | 'progress' | 'kpi' | 'trend' | 'list' | 'text';
  key: string;
  label: string;
  value: unknown;
  /**
   * Set only on 'kpi' cards, and only with two readings or more.
   */
  trendData?: number[];
}

/**
 * Looked for anywhere inside the lower-cased key, so an entry with a capital letter would never
 * match.
 */
const deadlineKeywords = ['到期', '截止', 'expire', 'deadline', 'due', '过期'];
const progressKeywords = ['完成率', '成功率', '进度', 'rate', 'ratio', 'percent', '覆盖率'];

const DAY_IN_FRONT = /^\d{4}-\d\d-\d\d/;

// The browser alone would take "批次 3" for a day in 2001.
const readsAsDate = (text: string) =>
  /^[\w\s,./:+()-]+$/.test(text) && /\d{4}/.test(text) && !Number.isNaN(Date.parse(text));

/** The time that a deadline names. A day without a time is the local one. */
export function deadlineTime(text: string): string {
  // JavaScript reads a bare YYYY-MM-DD as midnight UTC, and adding T00:00 makes it local. The same
  // is done where a day is followed by words that don't parse, which drops the words. A day with a
  // readable time is returned unchanged.
  const day = DAY_IN_FRONT.exec(text)?.[0];
  return day && (day === text || !readsAsDate(text)) ? `${day}T00:00` : text;
}

/**
 * The type of the value is tested before the words in the key: 'deadline' holding a number becomes
 * a 'kpi', and 'rate' holding a string becomes 'text'. Null, booleans, objects and NaN end as
 * 'text'.
 */
export function inferCardType(key: string, value: unknown): MemoryCard['type'] {
  const keyHas = (words: string[]) => words.some((word) => key.toLowerCase().includes(word));
  if (typeof value === 'string') {
    // The word alone isn't enough: a 'deadline' of 'soon' stays text, because a countdown needs a
    // time to count to.
    return keyHas(deadlineKeywords) && (DAY_IN_FRONT.test(value) || readsAsDate(value))
      ? 'countdown'
      : 'text';
  }
  if (typeof value === 'number' && !Number.isNaN(value))
    return keyHas(progressKeywords) ? 'progress' : 'kpi';
  // `every` is true for an empty array, so that one is a 'trend'.
  if (Array.isArray(value))
    return value.every((item) => typeof item === 'number') ? 'trend' : 'list';
  return 'text';
}

/**
 * 'success_rate' becomes 'Success Rate'. Without the `u` and `i` flags `\w` covers only ASCII, so
 * Chinese keys keep their characters.
 */
export const prettifyMemoryKey = (key: string): string =>
  key.replaceAll('_', ' ').replace(/\b\w/g, (first) => first.toUpperCase());

/** One metric over time, from the snapshots that have it. */
export const readingsOf = (snapshots: MemorySnapshot[], key: string) =>
  snapshots.flatMap(({ ts, m }) => (typeof m[key] === 'number' ? [{ ts, value: m[key] }] : []));

export function buildMemoryCards(state: BusinessMemoryState): MemoryCard[] {
  // Keys with a leading underscore are kept out of the display.
  return Object.entries(state.accumulated_context)
    .filter(([key]) => !key.startsWith('_'))
    .map(([key, value]) => {
      const type = inferCardType(key, value);
      const trendData =
        type === 'kpi' ? readingsOf(state.snapshots, key).map((one) => one.value) : [];
      return {
        type,
        key,
        label: prettifyMemoryKey(key),
        value,
        ...(trendData.length >= 2 && { trendData }),
      };
    });
}

/** From the last number but one to the last, in percent. Half a percent is no movement. */
export function lastChange(numbers: number[]) {
  // Meant for two numbers or more, which `trendData` has whenever it is set. An empty list gives 0
  // and 0, and so 'flat'.
  const [previous = 0, latest = 0] = numbers.slice(-2);
  // Dividing by the magnitude keeps the sign right for negative numbers: from -10 to -5 is 5 / 10,
  // a rise of 50 percent. A previous value of 0 would divide by zero and is reported as no change.
  const percent = previous === 0 ? 0 : ((latest - previous) / Math.abs(previous)) * 100;
  if (Math.abs(percent) <= 0.5) return { percent, direction: 'flat' as const };
  return { percent, direction: percent > 0 ? ('up' as const) : ('down' as const) };
}

/**
 * Whole numbers are written without decimals; only the others go through `formatFixed`.
 */
export const formatMetric = (value: number): string =>
  Number.isInteger(value) ? String(value) : formatFixed(value, 2);
