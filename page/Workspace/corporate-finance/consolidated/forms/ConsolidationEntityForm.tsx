/*
 * Collects the details of one entity and adds it to the given consolidation project. Typed values
 * live in the kept form; on submit entityBody checks and shapes them, addEntity sends the result,
 * and success runs forget and then onAdded. A failed check and a failed request take the same way
 * out, through add.error to the FailureNotice under the fields. The figures are yuan in 万元
 * whatever currency the project reports in, which is why a note appears when that is not CNY.
 */
import { useKeptForm, useKeptMutation } from '#page/session/kept.ts';
import { FieldGrid } from '#page/ui/fields/Field.tsx';
import { Form } from '#page/ui/fields/Form.tsx';
import { NumberField } from '#page/ui/fields/NumberField.tsx';
import { PercentField } from '#page/ui/fields/PercentField.tsx';
import { SelectField } from '#page/ui/fields/SelectField.tsx';
import { TextField } from '#page/ui/fields/TextField.tsx';
import { PageHeader } from '#page/ui/layout/PageHeader.tsx';
import { Panel } from '#page/ui/layout/Panel.tsx';
import { Section } from '#page/ui/layout/Section.tsx';
import { FailureNotice } from '../../shared/FailureNotice.tsx';
import { addEntity, entitiesQuery, type ConsolidationProject } from '../api.ts';
import { ENTITY_TYPES } from '../labels.tsx';
import { BLANK_ENTITY, entityBody, FIGURE_LABELS, type FigureKey } from './bodies.ts';

/**
 * Follows the order of ENTITY_TYPES, so a type added there can be chosen here too; parent becomes
 * { value: 'parent', label: '母公司' }.
 */
const TYPE_OPTIONS = Object.entries(ENTITY_TYPES).map(([value, label]) => ({ value, label }));

interface Props {
  project: ConsolidationProject;
  onAdded: () => void;
  onBack: () => void;
}

export function ConsolidationEntityForm({ project, onAdded, onBack }: Props) {
  // The project id keeps the entries of two projects apart: id 7 gives consolidated/7/entity. Form
  // and mutation share the key.
  const name = `consolidated/${project.id}/entity`;
  const { values, field, forget } = useKeptForm(name, BLANK_ENTITY);
  const add = useKeptMutation(name, {
    // The body is built inside the mutation so that what entityBody throws becomes add.error.
    mutationFn: () => addEntity(project.id, entityBody(values)),
    onSuccess: () => {
      // Runs on success alone, so after a failure the typed values stay for another try.
      forget();
      onAdded();
    },
    reloads: [entitiesQuery(project.id).queryKey],
    showsError: true,
  });
  return (
    <Panel width="form">
      <PageHeader title="添加合并主体" back={{ label: '← 项目详情', onClick: onBack }} />
      <Form
        action={add.isPending ? '添加中…' : '添加主体'}
        busy={add.isPending}
        onSubmit={() => add.mutate()}
      >
        <Section title="主体信息">
          <FieldGrid>
            <TextField
              label="主体名称"
              required
              autoFocus
              placeholder="如：XX子公司"
              {...field('entity_name')}
            />
            <TextField
              label="主体代码"
              required
              placeholder="如：SUB01"
              {...field('entity_code')}
            />
            <SelectField label="主体类型" options={TYPE_OPTIONS} {...field('entity_type')} />
            <PercentField
              label="持股比例（%）"
              required
              placeholder="如：80"
              {...field('ownership_pct')}
            />
          </FieldGrid>
        </Section>
        <Section
          title="单体财务数据（万元）"
          note={project.reporting_currency !== 'CNY' && '请按人民币填写'}
        >
          <FieldGrid>
            {Object.entries(FIGURE_LABELS).map(([key, label]) => (
              <NumberField
                key={key}
                label={label}
                countsIn="万元"
                placeholder="0"
                {...field(key as FigureKey)}
              />
            ))}
          </FieldGrid>
        </Section>
        <FailureNotice error={add.error} />
      </Form>
    </Panel>
  );
}
