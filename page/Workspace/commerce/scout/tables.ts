import { getSolution } from '#page/solutions/index.ts';
import { SCOUTED } from '#page/solutions/order.ts';
import type { StateLooks } from '#page/ui/data/StateBadge.tsx';
import type { NumberValue } from '#page/ui/fields/NumberField.tsx';

const options = (labels: Record<string, string>) =>
  Object.entries(labels).map(([value, label]) => ({ value, label }));

/** What a target may be bought for. */
export const SCOUT_SOLUTIONS = SCOUTED.map((id) => ({
  value: id,
  label: getSolution(id)?.shortName ?? id,
}));

export const SELLER_MOTIVATIONS = options({
  retirement: '退休',
  burnout: '疲惫',
  financial: '资金困难',
  pivot: '转型',
  unknown: '未知',
});

/** Of a target's grade and of a solution's priority. */
export const GRADE_BADGE_STYLES: StateLooks = {
  S: { label: 'S', tone: 'good' },
  A: { label: 'A', tone: 'info' },
  B: { label: 'B', tone: 'warn' },
  C: { label: 'C', tone: 'orange' },
  D: { label: 'D', tone: 'bad' },
};

/** Amounts whose name ends in `_wan` are in 万元. */
export const EMPTY_TARGET_FORM = {
  company_name: '',
  solution_id: SCOUTED[0]!,
  industry: '',
  city: '',
  founded_year: 0,
  founder_age: 0,
  employee_count: 0,
  annual_revenue_wan: 0,
  revenue_growth_yoy: 0,
  ebitda_wan: 0,
  profit_margin: 0,
  client_count: 0,
  avg_client_arpu_wan: 0,
  client_retention_rate: 0,
  top3_client_concentration: 0,
  has_license: false,
  license_detail: '',
  has_digital_system: false,
  source_system: '',
  data_years: 0,
  seller_motivation: 'unknown',
  asking_price_wan: 0,
  notes: '',
};

export type ScoutTargetIntake = typeof EMPTY_TARGET_FORM;

/** The same while it is filled in: a figure may be no number yet. */
export type TargetForm = {
  [Key in keyof ScoutTargetIntake]: ScoutTargetIntake[Key] extends number
    ? NumberValue
    : ScoutTargetIntake[Key];
};

export const intakeOf = (form: TargetForm): ScoutTargetIntake =>
  Object.fromEntries(
    Object.entries(form).map(([key, value]) => [
      key,
      value === '' ? EMPTY_TARGET_FORM[key as keyof TargetForm] : value,
    ]),
  ) as ScoutTargetIntake;
