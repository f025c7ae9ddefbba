/** How a number is sent. Left empty, a decimal and an integer are 0, a year is null, and an optional one is left out. */
type NumberKind = 'decimal' | 'integer' | 'year' | 'optional';

interface Base {
  key: string;
  label: string;
  hint?: string;
}

/**
 * `kind` tells the cases apart: only number kinds have `initial`, `step` and `countsIn`, and only
 * a choice has options.
 */
export type FieldSpec = Base &
  (
    | { kind: 'text' | 'long-text' | 'lines' | 'check'; required?: boolean }
    | { kind: NumberKind; initial?: number; step?: number; countsIn?: string }
    | { kind: 'choice'; options: { value: string; label: string }[] }
  );

/** Fields that share rows. */
export interface FieldGroup {
  heading?: string;
  fields: FieldSpec[];
}

export type FieldValue = string | number | boolean;
type FieldValues = Record<string, FieldValue>;

/**
 * `ServiceForm` reads this key by name before it sends, so the two must stay in step.
 */
export const COMPANY_NAME: FieldSpec = {
  key: 'company_name',
  label: '企业名称',
  kind: 'text',
  required: true,
};

/** Two years' results and the net assets, as three of the forms ask for them. */
export const financialFields = (revenue: string, unit = ''): FieldSpec[] =>
  Object.entries({
    revenue_y1: `上上年${revenue}`,
    revenue_y2: `上年${revenue}`,
    net_profit_y1: '上上年净利润',
    net_profit_y2: '上年净利润',
    net_assets: '上年末净资产',
  }).map(([key, label]) => ({
    key,
    label: label + unit,
    kind: 'decimal',
    hint: '0',
    countsIn: '万元',
  }));

/**
 * The fields appear in the order in which the labels are written.
 */
export const checks = (labels: Record<string, string>): FieldSpec[] =>
  Object.entries(labels).map(([key, label]) => ({ key, label, kind: 'check' }));

/**
 * A number without `initial` starts as '', not 0, so its hint can show. `??` lets an `initial` of
 * 0 through. A choice must have at least one option, because the first is taken unchecked.
 */
function initialValue(field: FieldSpec): FieldValue {
  if (field.kind === 'check') return false;
  if (field.kind === 'choice') return field.options[0]!.value;
  return ('initial' in field ? field.initial : undefined) ?? '';
}

/**
 * `Number('')` is 0, which is how an empty decimal or integer becomes 0. An integer loses its
 * fraction without rounding, so 50.7 is sent as 50 and 11.9 as 11. The year needs its own test for
 * '' because it would otherwise go out as 0. An undefined value vanishes when the body is written
 * as JSON.
 */
function sentValue({ kind }: FieldSpec, value: FieldValue | undefined) {
  if (kind === 'decimal') return Number(value);
  if (kind === 'integer') return Math.trunc(Number(value));
  if (kind === 'year') return value === '' ? null : Math.trunc(Number(value));
  return kind === 'optional' && value === '' ? undefined : value;
}

/**
 * Flattens the groups into one object. Keys must be unique across a form's groups, since a later
 * field would replace an earlier one of the same key.
 */
const byKey = <Value>(groups: FieldGroup[], valueOf: (field: FieldSpec) => Value) =>
  Object.fromEntries(
    groups.flatMap(({ fields }) => fields).map((field) => [field.key, valueOf(field)]),
  );

export const initialValues = (groups: FieldGroup[]): FieldValues => byKey(groups, initialValue);

/**
 * Goes by the fields, not by the values, so the body holds nothing that the form doesn't describe.
 */
export const requestBody = (groups: FieldGroup[], values: FieldValues): object =>
  byKey(groups, (field) => sentValue(field, values[field.key]));
