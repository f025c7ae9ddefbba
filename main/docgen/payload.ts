import * as z from 'zod/mini';
import { asText } from './shared/text.ts';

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

export const themeOf = <Theme>(themes: Record<string, Theme> & { kiv: Theme }, key = ''): Theme =>
  (Object.hasOwn(themes, key) && themes[key]) || themes.kiv;
