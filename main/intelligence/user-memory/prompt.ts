/*
 * Turns what is stored about the user into the text that agents receive. `buildMemorySummary`
 * gathers profile, preferences, facts and parameters; `buildMemoryPromptText` narrows them down,
 * writes a section for each kind and then counts a use of the facts it named. Asking for the text
 * therefore influences which facts come first next time.
 */
import { PROFILE_LABELS, type MemorySummary } from '#bridge/records/memory.ts';
import { incrementFactUsage } from '../../storage/tables/memory-facts.ts';
import { rowOf } from '../../support/values/row-of.ts';
import { db } from '../../storage/database/link.ts';
import { getFacts } from './facts.ts';
import { getTopParams } from './params.ts';
import { getPreferences, getProfile } from './records.ts';

/**
 * A preference without a label here is listed under its own key.
 */
const PREF_LABELS: Readonly<Record<string, string>> = {
  docTheme: '文档主题',
  defaultExportFormat: '默认导出格式',
  language: '语言',
  currency: '货币',
  dateFormat: '日期格式',
  defaultOutputDir: '默认输出目录',
  notificationLevel: '通知级别',
};

/** Lists for the page's own use. */
const NOT_FOR_AGENTS = new Set(['favoriteExperts', 'favoriteSolutions']);

const LONGEST_TEXT = 2000;

/** One line whatever was stored: a line break could pass for a heading of its own. */
function oneLine(value: unknown): string {
  // Gaps without a line break keep their width. The value must not be undefined, for which
  // `JSON.stringify` gives no text.
  const line = (typeof value === 'string' ? value : JSON.stringify(value)).replace(/\s+/g, (gap) =>
    /[\r\n\u2028\u2029]/.test(gap) ? ' ' : gap,
  );
  return line.length > LONGEST_TEXT ? `${line.slice(0, LONGEST_TEXT)}…（内容过长，已截断）` : line;
}

const listed = (name: string, value: unknown): string => `- ${oneLine(name)}: ${oneLine(value)}`;

/**
 * No lines, no heading: an empty memory gives an empty text.
 */
const section = (heading: string, lines: string[]): string[] =>
  lines.length > 0 ? [heading, ...lines] : [];

export const buildMemorySummary = (solutionId?: string): MemorySummary => ({
  profile: getProfile(),
  preferences: getPreferences(),
  recentFacts: getFacts(solutionId, undefined, 20),
  topParams: getTopParams(undefined, 15),
});

/** What every agent is told about the user. The facts it names move up in the list. */
export function buildMemoryPromptText(solutionId?: string): string {
  const { profile, preferences, recentFacts, topParams } = buildMemorySummary(solutionId);
  // The limit of 20 in the summary leaves room for this filter; facts beyond those 20 do not move
  // up to replace unsure ones.
  const facts = recentFacts.filter(({ confidence }) => confidence >= 0.6).slice(0, 10);
  const params = topParams.filter(({ usageCount }) => usageCount >= 2).slice(0, 5);

  // A profile value of 0 or false is left out as well, while preferences are listed whatever their
  // value.
  const text = [
    ...section(
      '## 用户信息',
      Object.entries(profile)
        .filter(([, value]) => Boolean(value))
        .map(([key, value]) => listed(rowOf(PROFILE_LABELS, key) ?? key, value)),
    ),
    ...section(
      '## 用户偏好',
      Object.entries(preferences)
        .filter(([key]) => !NOT_FOR_AGENTS.has(key))
        .map(([key, value]) => listed(rowOf(PREF_LABELS, key) ?? key, value)),
    ),
    ...section(
      '## 已知事实',
      facts.map(({ key, value }) => listed(key, value)),
    ),
    ...section(
      '## 常用参数',
      params.map(
        ({ toolId, paramKey, paramValue, usageCount }) =>
          `- ${oneLine(toolId)}.${oneLine(paramKey)} = ${oneLine(paramValue)} (用过${usageCount}次)`,
      ),
    ),
  ].join('\n');
  if (db)
    incrementFactUsage(
      db,
      facts.map(({ id }) => id),
    );
  return text;
}
