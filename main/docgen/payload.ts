import * as z from 'zod/mini';
import { plain } from '#bridge/markdown/plain-lines.ts';
import { withoutMarks } from '#bridge/markdown/runs.ts';
import type { RichText } from '#bridge/records/documents.ts';
import { asText } from './shared/text.ts';

// The pieces that the three payloads share. They come from agents, which send null for what is absent and numbers
// for texts; every text leaves here clean.

const from = <Input, Output>(schema: z.ZodMiniType<Input>, change: (value: Input) => Output) =>
  z.pipe(schema, z.transform(change));

export const optional = <Value>(schema: z.ZodMiniType<Value>) =>
  from(z.nullish(schema), (value) => value ?? undefined);

/** Agents write the marks of an answer into these too; only Word shows what they mean. */
const readable = (value: unknown): string => plain(withoutMarks(asText(value)));

export const text = from(z.union([z.string(), z.number()]), readable);
export const texts = from(z.array(z.unknown()), (values) => values.map(readable));
export const flag = optional(z.boolean());
export const number = optional(z.pipe(z.union([z.number(), z.string()]), z.coerce.number()));

const run = z.object({
  text,
  bold: flag,
  italic: flag,
  strike: flag,
  code: flag,
  link: optional(text),
  note: optional(text),
});

const marked = (value: unknown): RichText => withoutMarks(asText(value));

/** A text with its emphasis. Any other value is written as a text. */
export const rich = z.union([from(z.string(), marked), z.array(run), from(z.unknown(), marked)]);

export const themeOf = <Theme>(themes: Record<string, Theme> & { kiv: Theme }, key = ''): Theme =>
  (Object.hasOwn(themes, key) && themes[key]) || themes.kiv;
