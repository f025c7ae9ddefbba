/*
 * Sorts sources into kinds and gives the labels for reliability and retrieval. A kind that the
 * source names itself goes before one guessed from its words, and a plain document is the last
 * resort. Each lookup has a fallback, so values the tables don't know still get a label.
 */
import type { Hue } from '#page/ui/look/tone.ts';
import type { AnswerSource } from '../../stores/records.ts';

interface SourceKind {
  sign: string;
  label: string;
  colour: string;
}

/**
 * Shared objects: `statute` and `accounting` below are second names, and a change here shows under
 * both.
 */
const law = { sign: '📜', label: '法条', colour: '#6366f1' };
const standard = { sign: '📊', label: '准则', colour: '#f59e0b' };
/**
 * Within this module the name hides the browser's `document`.
 */
const document = { sign: '📄', label: '文档', colour: '#6b7280' };

const KNOWLEDGE_SOURCE_KINDS = {
  law,
  statute: law,
  regulation: { sign: '📜', label: '法规', colour: '#7c3aed' },
  standard,
  accounting: standard,
  rule: { sign: '📋', label: '规则', colour: '#10b981' },
  case: { sign: '📖', label: '案例', colour: '#3b82f6' },
  guideline: { sign: '📖', label: '指南', colour: '#06b6d4' },
  research: { sign: '🔬', label: '研究', colour: '#ec4899' },
  custom: { sign: '📁', label: '自定义', colour: '#6b7280' },
} satisfies Record<string, SourceKind>;

/**
 * The same table, typed for lookup by any string; the original keeps its exact keys for WORDS.
 */
const kinds: Partial<Record<string, SourceKind>> = KNOWLEDGE_SOURCE_KINDS;

/** What a title gives away, the surest words first. */
const WORDS: [RegExp, SourceKind][] = [
  [/法|条例|规定|办法/, law],
  [/准则|会计|审计/, standard],
  [/规则|标准|规范/, KNOWLEDGE_SOURCE_KINDS.rule],
  [/案例|判例/, KNOWLEDGE_SOURCE_KINDS.case],
  [/指南|指导|guide/, KNOWLEDGE_SOURCE_KINDS.guideline],
];

/**
 * The first match in WORDS decides, so their order matters: 会计法 is a law because 法 is tried before
 * 会计.
 */
export function classifySource({ source_type, title, ref }: AnswerSource): SourceKind {
  // Without the check for an own key, a type such as `toString` would find an inherited function
  // and pass it off as a kind.
  const named = source_type && Object.hasOwn(kinds, source_type) && kinds[source_type];
  if (named) return named;
  // Lower case, because the pattern for `guide` is. A missing title or ref must not put the word
  // undefined into the text.
  const text = `${title ?? ''} ${ref ?? ''}`.toLowerCase();
  return WORDS.find(([words]) => words.test(text))?.[1] ?? document;
}

interface Reliability {
  label: string;
  hue: Hue;
}
/**
 * Also for sources that say nothing of their reliability.
 */
const medium: Reliability = { label: '参考', hue: 'warn' };
const SOURCE_RELIABILITY_BADGES: Partial<Record<string, Reliability>> = {
  high: { label: '高可靠', hue: 'good' },
  low: { label: '待验证', hue: 'neutral' },
};
export const reliabilityOf = ({ reliability }: AnswerSource): Reliability =>
  SOURCE_RELIABILITY_BADGES[reliability ?? ''] ?? medium;

const RETRIEVAL_METHOD_LABELS: Partial<Record<string, string>> = {
  vector: '向量检索',
  keyword: '关键词匹配',
  rule: '规则匹配',
  hybrid: '混合检索',
};
/**
 * An unknown method is shown by its own name.
 */
export const retrievalLabel = (method: string): string => RETRIEVAL_METHOD_LABELS[method] ?? method;
