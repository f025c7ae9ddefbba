import { hasFailed, hasFields, textIn } from '../datum.ts';

/** What a file is made from. */
export interface Content {
  datum: unknown;
  title: string;
  theme: string;
  /** What the reader has to know was cut or left out. */
  warnings: string[];
  /** Set when the datum is rows of the user's tables, whatever their columns are called. */
  columns?: string[];
}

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

export const answerOrError = (item: unknown): string =>
  textIn(item, 'answer') || (hasFailed(item) ? `未能完成：${textIn(item, 'error')}` : '');
