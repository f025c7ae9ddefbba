import { isCalculator } from '#bridge/calculators/index.ts';
import type { ToolDefinition, ToolField } from '#page/solutions/tool-records.ts';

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

/** The required fields that show nothing. A 0 is something. */
export const emptyIn = ({ fields = [] }: ToolDefinition, entered: ToolRunInput): ToolField[] =>
  fields.filter((field) => field.required && `${shownIn(field, entered)}`.trim() === '');

/** What this machine can't calculate without: an empty amount would count as 0. The service says itself what it lacks. */
export const missingIn = (tool: ToolDefinition, entered: ToolRunInput): string[] =>
  isCalculator(tool.localScript) ? emptyIn(tool, entered).map(({ key }) => key) : [];
