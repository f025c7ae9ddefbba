import type { EntityType, TextEntity } from '#bridge/records/inference.ts';

// Every run has a limit, so that no text makes the search start over and over.
const NUMBER = String.raw`\d{1,30}(?:\.\d{1,10})?\s{0,10}`;
const HAN = '[\\u4e00-\\u9fff]';

const PATTERNS: readonly [EntityType, RegExp][] = [
  ['money', /\d[\d,]{0,30}(?:\.\d{1,10})?\s{0,10}(?:万元|元|块|rmb|人民币|美元|usd)/gi],
  ['percentage', new RegExp(`${NUMBER}(?:%|个百分点|个点)`, 'g')],
  ['date', /\d{4}[年/-]\d{1,2}[月/-]\d{1,2}[日号]?/g],
  ['duration', new RegExp(`${NUMBER}(?:年|个月|月|天|日|小时|周)`, 'g')],
  ['person', new RegExp(`${HAN}{2,3}(?:律师|法官|会计|医生|老师|先生|女士|经理|总)`, 'g')],
  ['company', new RegExp(`${HAN}{2,10}(?:公司|集团|有限|股份|企业)`, 'g')],
  ['law', new RegExp(`《[\\u4e00-\\u9fff\\s]+》`, 'g')],
  ['phone', /(?<=(?<!\d)(?:(?:00)?86)?)1[3-9]\d{9}(?!\d)/g],
  ['email', /[\w.%+-]{1,64}@[a-z0-9.-]{1,255}\.[a-z]{2,63}/gi],
];

/** All of them, type by type; one place of the text can hold several. */
export const extractEntities = (text: string): TextEntity[] =>
  PATTERNS.flatMap(([type, pattern]) =>
    Array.from(text.matchAll(pattern), ({ 0: value, index: start }) => ({
      type,
      value,
      start,
      end: start + value.length,
    })),
  );
