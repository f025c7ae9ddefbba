import type { ToolField } from '#page/solutions/tool-records.ts';

/** Field key → value; number and currency fields hold numbers. */
export type ToolRunInput = Record<string, string | number>;

/** What a field shows: what was entered, else its default; a choice list begins with its first option. */
export const shownIn = (field: ToolField, entered: ToolRunInput): string | number =>
  entered[field.key] ?? field.default ?? field.options?.[0]?.value ?? '';

/** What the form shows is what is calculated, touched or not. */
export const inputOf = (fields: ToolField[], entered: ToolRunInput): ToolRunInput =>
  Object.fromEntries(
    fields
      .map((field) => [field.key, shownIn(field, entered)] as const)
      .filter(([, value]) => value !== ''),
  );

export const missingIn = (fields: ToolField[], entered: ToolRunInput): string[] =>
  fields
    .filter((field) => field.required && `${shownIn(field, entered)}`.trim() === '')
    .map(({ key }) => key);
