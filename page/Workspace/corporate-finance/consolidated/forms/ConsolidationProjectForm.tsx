/*
 * Creates a consolidation project from its names, currency, accounting standard and reporting
 * period. The kept form starts from blankProject, projectBody turns the values into the request,
 * and the project that the service answers with is handed to onCreated. Missing names or a missing
 * year are thrown by projectBody and shown through create.error, as a failed request is.
 */
import { useKeptForm, useKeptMutation } from '#page/session/kept.ts';
import { FieldGrid } from '#page/ui/fields/Field.tsx';
import { Form } from '#page/ui/fields/Form.tsx';
import { NumberField } from '#page/ui/fields/NumberField.tsx';
import { SelectField } from '#page/ui/fields/SelectField.tsx';
import { TextField } from '#page/ui/fields/TextField.tsx';
import { PageHeader } from '#page/ui/layout/PageHeader.tsx';
import { Panel } from '#page/ui/layout/Panel.tsx';
import { FailureNotice } from '../../shared/FailureNotice.tsx';
import { createConsolidationProject, projectsQuery, type ConsolidationProject } from '../api.ts';
import { blankProject, projectBody } from './bodies.ts';

/**
 * The codes are sent as they stand and later pick the sign before consolidated amounts, so they
 * must match the keys of the sign table there.
 */
const CURRENCIES = [
  { value: 'CNY', label: '人民币 CNY' },
  { value: 'USD', label: '美元 USD' },
  { value: 'HKD', label: '港元 HKD' },
];

/**
 * The value, not the label, is sent and later stands in the header of the report.
 */
const STANDARDS = [
  { value: 'CAS', label: '中国 CAS' },
  { value: 'IFRS', label: '国际 IFRS' },
  { value: 'US-GAAP', label: '美国 GAAP' },
];

interface Props {
  onCreated: (project: ConsolidationProject) => void;
  onBack: () => void;
}

export function ConsolidationProjectForm({ onCreated, onBack }: Props) {
  // There is no id yet, so one fixed key serves any new project. blankProject is passed uncalled,
  // which leaves reading the current year to the hook instead of to the loading of this module.
  const { values, field, forget } = useKeptForm('consolidated/new', blankProject);
  const create = useKeptMutation('consolidated/new', {
    mutationFn: () => createConsolidationProject(projectBody(values)),
    onSuccess: (project) => {
      // Comes after the service has accepted the project; a rejected one keeps its values in the
      // form.
      forget();
      onCreated(project);
    },
    reloads: [projectsQuery.queryKey],
    showsError: true,
  });
  return (
    <Panel width="form">
      <PageHeader title="新建合并报表项目" back={{ label: '← 项目列表', onClick: onBack }} />
      <Form
        action={create.isPending ? '创建中…' : '创建项目'}
        busy={create.isPending}
        onSubmit={() => create.mutate()}
      >
        <TextField
          label="项目名称"
          required
          autoFocus
          placeholder="如：2024年度集团合并报表"
          {...field('name')}
        />
        <TextField
          label="集团名称"
          required
          placeholder="如：XX控股集团"
          {...field('group_name')}
        />
        <FieldGrid>
          <SelectField label="报表货币" options={CURRENCIES} {...field('reporting_currency')} />
          <SelectField label="会计准则" options={STANDARDS} {...field('reporting_standard')} />
          <NumberField label="报告年度" whole placeholder="2024" {...field('period_year')} />
          <NumberField
            label="报告月份（可选）"
            whole
            placeholder="留空=年度报表"
            {...field('period_month')}
          />
          <TextField
            label="报告期标签"
            placeholder="如 2024年度（留空自动生成）"
            {...field('period_label')}
          />
          <TextField label="备注" placeholder="可选" {...field('notes')} />
        </FieldGrid>
        <FailureNotice error={create.error} />
      </Form>
    </Panel>
  );
}
