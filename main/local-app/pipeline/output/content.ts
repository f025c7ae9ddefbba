import type { DocxSection } from '#bridge/records/documents.ts';
import { answerSections, plainSection } from '../../../docgen/shared/answer-sections.ts';
import { hasFailed, hasFields, textIn } from '../datum.ts';

/** What a file is made from. */
export interface Content {
  datum: unknown;
  title: string;
  theme: string;
  /** What the reader has to know was cut or left out. */
  warnings: string[];
  /** Answers are written as they came, without any layout: it has failed once. */
  isPlain?: boolean;
  /** Fields without which an answer has to be checked. */
  required?: string[];
  /** Set when the datum is rows of the user's tables, whatever their columns are called. */
  columns?: string[];
}

const OF_EVERY_ANSWER = new Set(['index', 'input', 'answer', 'rawData', 'error', 'success']);

/** Any item counts: the first may be the one that failed, and so may all. */
export const holdsAnswers = (items: unknown[], { columns }: Content): boolean =>
  !columns &&
  items.some((item) => textIn(item, 'answer') || (hasFailed(item) && textIn(item, 'index')));

/** The known columns, then every further field that any item has. */
export function columnsOf(items: unknown[], known: string[] = []): string[] {
  const names = new Set(known);
  for (const item of items) {
    if (hasFields(item)) for (const name of Object.keys(item)) names.add(name);
  }
  return [...names];
}

/** What an agent writes where it found nothing. */
const NOT_FOUND = /^(无|未知|未提供|未识别|不详|null|n\/a|[-—]*)$/i;

/** An answer, but not with all that was asked for. */
export const isIncomplete = (item: unknown, required: string[] = []): boolean =>
  !hasFailed(item) && required.some((name) => NOT_FOUND.test(textIn(item, name).trim()));

/** The fields of answers that came as JSON. */
export const fieldsOf = (items: unknown[]): string[] =>
  columnsOf(items).filter((name) => !OF_EVERY_ANSWER.has(name));

/** The document's reader can't do anything with the address that gave no answer. */
export const withoutAddress = (reason: string): string => reason.replace(/[:：]?\s*https?:\S*/, '');

/** What an answer says, section by section. */
export const sectionsFor = (item: unknown, { isPlain }: Content, above = 0): DocxSection[] =>
  isPlain ? [plainSection(answerOrError(item))] : answerSections(answerOrError(item), above);

export const answerOrError = (item: unknown): string =>
  textIn(item, 'answer') ||
  (hasFailed(item) ? `未能完成：${withoutAddress(textIn(item, 'error'))}` : '');
