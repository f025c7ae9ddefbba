import type { ReactNode } from 'react';
import { Checkbox } from '#page/ui/fields/Checkbox.tsx';
import { FieldGrid } from '#page/ui/fields/Field.tsx';
import { Form } from '#page/ui/fields/Form.tsx';
import { NumberField, type NumberValue } from '#page/ui/fields/NumberField.tsx';
import { SelectField } from '#page/ui/fields/SelectField.tsx';
import { TextField } from '#page/ui/fields/TextField.tsx';
import { lookUp } from '#page/ui/format/index.ts';
import { Section } from '#page/ui/layout/Section.tsx';
import { Notice } from '#page/ui/states/Notice.tsx';
import type { ScoutSolutionProfile } from './api.ts';
import { SCOUT_SOLUTIONS, SELLER_MOTIVATIONS, type ScoutTargetIntake } from './tables.ts';

type KeyOf<Value> = {
  [Key in keyof ScoutTargetIntake]: ScoutTargetIntake[Key] extends Value ? Key : never;
}[keyof ScoutTargetIntake];

const Group = ({ title, children }: { title: string; children: ReactNode }) => (
  <Section title={title}>
    <FieldGrid>{children}</FieldGrid>
  </Section>
);

interface TargetIntakeFormProps {
  form: ScoutTargetIntake;
  profiles: Record<string, ScoutSolutionProfile>;
  loading: boolean;
  onChange: (form: ScoutTargetIntake) => void;
  onSubmit: () => void;
  onCancel: () => void;
}

export function TargetIntakeForm({
  form,
  profiles,
  loading,
  onChange,
  onSubmit,
  onCancel,
}: TargetIntakeFormProps) {
  const text = (key: KeyOf<string>) => ({
    value: form[key],
    onChange: (value: string) => onChange({ ...form, [key]: value }),
  });
  // An empty field is sent as 0, and 0 is shown as an empty field.
  const number = (key: KeyOf<number>, step = 1) => ({
    step,
    value: form[key] || ('' as const),
    onChange: (value: NumberValue) => onChange({ ...form, [key]: value || 0 }),
  });
  const flag = (key: KeyOf<boolean>, label: string) => (
    <div className="col-start-1 flex h-8 self-end">
      <Checkbox checked={form[key]} onChange={(checked) => onChange({ ...form, [key]: checked })}>
        {label}
      </Checkbox>
    </div>
  );
  const profile = lookUp(profiles, form.solution_id);
  // A profile may name a solution that the list lacks.
  const solutions = SCOUT_SOLUTIONS.some(({ value }) => value === form.solution_id)
    ? SCOUT_SOLUTIONS
    : [
        ...SCOUT_SOLUTIONS,
        { value: form.solution_id, label: profile?.solution_name || form.solution_id },
      ];

  return (
    <div className="max-w-reading">
      <Form
        action="评估标的"
        busy={loading}
        disabled={!form.company_name.trim()}
        onSubmit={onSubmit}
        onCancel={onCancel}
      >
        <Group title="录入候选收购标的">
          <SelectField label="目标方案" options={solutions} {...text('solution_id')} />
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
          <TextField label="公司名称" required {...text('company_name')} />
          <TextField label="行业细分" {...text('industry')} />
          <TextField label="城市" {...text('city')} />
          <NumberField label="成立年份" {...number('founded_year')} />
          <NumberField label="创始人年龄" {...number('founder_age')} />
          <NumberField label="员工人数" {...number('employee_count')} />
        </Group>
        <Group title="财务指标">
          <NumberField label="年营收（万元）" {...number('annual_revenue_wan', 10)} />
          <NumberField
            label="营收同比增长率"
            note="如 -0.15 表示下降 15%"
            {...number('revenue_growth_yoy', 0.01)}
          />
          <NumberField label="EBITDA（万元）" {...number('ebitda_wan', 5)} />
          <NumberField label="净利润率" {...number('profit_margin', 0.01)} />
          <NumberField label="要价（万元）" {...number('asking_price_wan', 10)} />
        </Group>
        <Group title="客户基础">
          <NumberField label="客户数量" {...number('client_count')} />
          <NumberField label="客均年营收（万元）" {...number('avg_client_arpu_wan', 0.1)} />
          <NumberField label="客户年留存率 (0-1)" {...number('client_retention_rate', 0.05)} />
          <NumberField label="前3大客户占比 (0-1)" {...number('top3_client_concentration', 0.05)} />
        </Group>
        <Group title="资质与数据">
          <div className="col-span-full grid grid-cols-subgrid gap-y-3">
            {flag('has_license', '持有行业资质/牌照')}
            <TextField label="资质详情" {...text('license_detail')} />
            {flag('has_digital_system', '有数字化系统')}
            <TextField label="系统名称" placeholder="如 金蝶 KIS" {...text('source_system')} />
          </div>
          <NumberField label="数据积累年数" {...number('data_years')} />
          <SelectField
            label="出售动机"
            options={SELLER_MOTIVATIONS}
            {...text('seller_motivation')}
          />
        </Group>
        <TextField label="备注" {...text('notes')} />
      </Form>
    </div>
  );
}
