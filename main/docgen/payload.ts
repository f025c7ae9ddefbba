import * as z from 'zod/mini';
import { asText } from './text.ts';

// The pieces that the three payloads share. They come from agents, which send null for what is absent and numbers
// for texts; every text leaves here clean.

const from = <Input, Output>(schema: z.ZodMiniType<Input>, change: (value: Input) => Output) =>
  z.pipe(schema, z.transform(change));

export const optional = <Value>(schema: z.ZodMiniType<Value>) =>
  from(z.nullish(schema), (value) => value ?? undefined);

export const text = from(z.union([z.string(), z.number()]), asText);
export const texts = from(z.array(z.unknown()), (values) => values.map(asText));
export const flag = optional(z.boolean());
export const number = optional(z.pipe(z.union([z.number(), z.string()]), z.coerce.number()));

export const properties = {
  title: optional(text),
  company: optional(text),
  author: optional(text),
  theme: optional(text),
};

export const table = z.object({ headers: texts, rows: optional(z.array(texts)) });
export type Table = z.infer<typeof table>;

export const themeOf = <Theme>(themes: Record<string, Theme> & { kiv: Theme }, key = ''): Theme =>
  (Object.hasOwn(themes, key) && themes[key]) || themes.kiv;

export interface TablePart {
  columns: number;
  /** Empty, or as many as there are columns. */
  headers: string[];
  rows: string[][];
}

/** A table with more columns than a page can show becomes several, and each begins with the first column. */
export function tableParts({ headers, rows = [] }: Table, mostColumns: number): TablePart[] {
  const columns = rows.reduce((most, row) => Math.max(most, row.length), headers.length);
  if (columns === 0) return [];
  const named = headers.length > 0 ? padded(headers, columns) : [];
  const count = Math.max(1, Math.ceil((columns - 1) / (mostColumns - 1)));
  const each = Math.ceil((columns - 1) / count);
  return Array.from({ length: count }, (_, index) => {
    const start = 1 + index * each;
    const cut = (row: string[]) => [...row.slice(0, 1), ...row.slice(start, start + each)];
    return {
      columns: 1 + Math.min(each, columns - start),
      headers: cut(named),
      rows: rows.map(cut),
    };
  });
}

export const padded = (row: string[], length: number): string[] =>
  Array.from({ length }, (_, index) => row[index] ?? '');
