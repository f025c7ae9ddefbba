import type { ToolDefinition, ToolField } from '#page/solutions/records.ts';

/** Field key → value; number and currency fields hold numbers. */
export type ToolRunInput = Record<string, string | number>;

/** A solution's tool, or a form that this machine alone answers: that one has no address at the service. */
export interface Tool extends Omit<ToolDefinition, 'apiPath' | 'localScript' | 'fields'> {
  apiPath?: string;
  localScript?: string;
  /** Some fields depend on what was chosen in another. */
  fields?: ToolField[] | ((entered: ToolRunInput) => ToolField[]);
}

export const fieldsOf = (
  { fields = [] }: Pick<Tool, 'fields'>,
  entered: ToolRunInput,
): ToolField[] => (typeof fields === 'function' ? fields(entered) : fields);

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
