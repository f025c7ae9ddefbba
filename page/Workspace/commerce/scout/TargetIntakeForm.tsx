/*
 * Renders the form in which a possible purchase is recorded, from the solution through company,
 * finances and clients to qualifications. It holds no input itself: values and field bindings come
 * from the parent's form, and submitting or cancelling merely calls back. The helpers `number` and
 * `flag` bind fields by key, with `KeyOf` admitting only keys of a fitting type. The chosen
 * solution also selects a profile, whose ideal target and ranges are displayed as a hint.
 */
import type { ReactNode } from 'react';
import type { useKeptForm } from '#page/session/kept.ts';
import { Checkbox } from '#page/ui/fields/Checkbox.tsx';
import { FieldGrid } from '#page/ui/fields/Field.tsx';
import { Form } from '#page/ui/fields/Form.tsx';
import { NumberField } from '#page/ui/fields/NumberField.tsx';
import { PercentField } from '#page/ui/fields/PercentField.tsx';
import { SelectField } from '#page/ui/fields/SelectField.tsx';
import { TextField } from '#page/ui/fields/TextField.tsx';
import { lookUp } from '#page/ui/format/index.ts';
import { Section } from '#page/ui/layout/Section.tsx';
import { Notice } from '#page/ui/states/Notice.tsx';
import type { ScoutSolutionProfile } from './api.ts';
import { SCOUT_SOLUTIONS, SELLER_MOTIVATIONS, type TargetForm } from './tables.ts';

/**
 * Maps each key to itself or to `never`, then reads all the entries as a union, from which `never`
 * vanishes. The test asks whether the field accepts a `Value`, so `KeyOf<number>` leaves out text
 * fields, and a wrong key passed to `number` or `flag` fails to compile.
 */
type KeyOf<Value> = {
  [Key in keyof TargetForm]: Value extends TargetForm[Key] ? Key : never;
}[keyof TargetForm];

/**
 * For shares that can't leave 0 to 100 percent. Growth and profit margin don't use it, since both
 * can be negative.
 */
const SHARE = { fraction: true, step: 5, min: 0, max: 100 };

/**
 * Declared outside the form component on purpose: one created inside would be a new component type
 * on each render, and its fields would be mounted again and lose focus while typing.
 */
const Group = ({ title, children }: { title: string; children: ReactNode }) => (
  <Section title={title}>
    <FieldGrid>{children}</FieldGrid>
  </Section>
);

interface TargetIntakeFormProps {
  form: ReturnType<typeof useKeptForm<TargetForm>>;
  profiles: Record<string, ScoutSolutionProfile>;
  loading: boolean;
  onSubmit: () => void;
  onCancel: () => void;
}

/**
 * The company name is the one condition for submitting, and blanks alone don't count as a name.
 * Other fields may stay empty.
 */
export function TargetIntakeForm({
  form: { values, field },
  profiles,
  loading,
  onSubmit,
  onCancel,
}: TargetIntakeFormProps) {
  // An empty field is sent as 0, and 0 is shown as an empty field.
  const number = (key: KeyOf<number>) => ({ ...field(key), value: field(key).value || '' });
  // Starts in the first column, so each checkbox opens a new row and the text field that details
  // it follows beside it: licence and its details, system and its name.
  const flag = (key: KeyOf<boolean>, label: string) => (
    <div className="col-start-1 flex h-8 self-end">
      <Checkbox checked={values[key]} onChange={field(key).onChange}>
        {label}
      </Checkbox>
    </div>
  );
  // Undefined while the profiles are loading and for a solution without one; the hint is then left
  // out. Its name also labels a solution that the list lacks, with the id as a last resort.
  const profile = lookUp(profiles, values.solution_id);
  // A profile may name a solution that the list lacks.
  const solutions = SCOUT_SOLUTIONS.some(({ value }) => value === values.solution_id)
    ? SCOUT_SOLUTIONS
    : [
        ...SCOUT_SOLUTIONS,
        { value: values.solution_id, label: profile?.solution_name || values.solution_id },
      ];

  return (
    <div className="max-w-reading">
      <Form
        action="评估标的"
        busy={loading}
        disabled={!values.company_name.trim()}
        onSubmit={onSubmit}
        onCancel={onCancel}
      >
        <Group title="录入候选收购标的">
          <SelectField label="目标方案" options={solutions} {...field('solution_id')} />
        </Group>
        {profile && (
          <Notice>
            <p>理想标的：{profile.ideal_target}</p>
            <p className="text-caption text-muted">
              客户范围 {profile.client_range} · 估值 {profile.valuation_range_wan} 万 ·{' '}
              {profile.valuation_multiple}
            </p>
          </Notice>
        )}
        <Group title="基本信息">
          <TextField label="公司名称" required {...field('company_name')} />
          <TextField label="行业细分" {...field('industry')} />
          <TextField label="城市" {...field('city')} />
          <NumberField label="成立年份" min={0} {...number('founded_year')} />
          <NumberField label="创始人年龄" min={0} {...number('founder_age')} />
          <NumberField label="员工人数" min={0} {...number('employee_count')} />
        </Group>
        <Group title="财务指标">
          <NumberField label="年营收（万元）" min={0} step={10} {...number('annual_revenue_wan')} />
          <PercentField
            label="营收同比增长率"
            note="下降填负数，如 -15"
            fraction
            {...number('revenue_growth_yoy')}
          />
          <NumberField label="EBITDA（万元）" step={5} {...number('ebitda_wan')} />
          <PercentField label="净利润率" fraction {...number('profit_margin')} />
          <NumberField label="要价（万元）" min={0} step={10} {...number('asking_price_wan')} />
        </Group>
        <Group title="客户基础">
          <NumberField label="客户数量" min={0} {...number('client_count')} />
          <NumberField
            label="客均年营收（万元）"
            min={0}
            step={0.1}
            {...number('avg_client_arpu_wan')}
          />
          <PercentField label="客户年留存率" {...SHARE} {...number('client_retention_rate')} />
          <PercentField label="前3大客户占比" {...SHARE} {...number('top3_client_concentration')} />
        </Group>
        <Group title="资质与数据">
          <div className="col-span-full grid grid-cols-subgrid gap-y-3">
            {flag('has_license', '持有行业资质/牌照')}
            <TextField label="资质详情" {...field('license_detail')} />
            {flag('has_digital_system', '有数字化系统')}
            <TextField label="系统名称" placeholder="如 金蝶 KIS" {...field('source_system')} />
          </div>
          <NumberField label="数据积累年数" min={0} {...number('data_years')} />
          <SelectField
            label="出售动机"
            options={SELLER_MOTIVATIONS}
            {...field('seller_motivation')}
          />
        </Group>
        <TextField label="备注" {...field('notes')} />
      </Form>
    </div>
  );
}
