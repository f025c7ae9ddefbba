/*
 * The form that starts a draft for the picked project. Its values live in `work` and not here:
 * `field(name)` yields the value and the change handler that each input is given. On submit only
 * the project is passed, as `startDrafting` belongs to the same `work` that holds the fields.
 */
import { Chips } from '#page/ui/actions/Chips.tsx';
import { Checkbox } from '#page/ui/fields/Checkbox.tsx';
import { Form } from '#page/ui/fields/Form.tsx';
import { TextArea } from '#page/ui/fields/TextArea.tsx';
import { TextField } from '#page/ui/fields/TextField.tsx';
import { lookUp } from '#page/ui/format/index.ts';
import { Section } from '#page/ui/layout/Section.tsx';
import { Notice } from '#page/ui/states/Notice.tsx';
import { FailureNotice } from '../shared/FailureNotice.tsx';
import type { AuditProject } from './api.ts';
import {
  AUDIT_OPINION_TYPES,
  FIRM_EXAMPLE,
  OPINION_WARNINGS,
  projectTitle,
  SIGNERS_EXAMPLE,
} from './labels.ts';
import type { ReportWork } from './use-report-work.ts';

interface Props {
  work: ReportWork;
  /**
   * Undefined until one is picked. The form can be filled in before that but not submitted.
   */
  project: AuditProject | undefined;
}

export function DraftingForm({ work, project }: Props) {
  const { field, isDrafting } = work;
  // Follows the chosen opinion at once. An opinion without an entry in the table gives no notice;
  // 保留意见 is one that has a warning.
  const warning = lookUp(OPINION_WARNINGS, field('opinion').value);
  // Taken out by hand because the checkbox calls its value `checked`, so the field can't be spread
  // into it as it is into the text inputs.
  const keyMatters = field('keyMatters');
  return (
    <Section title="AI 起草审计报告" note={project && `— ${projectTitle(project)}`}>
      <Form
        action={isDrafting ? 'AI 起草中…' : 'AI 起草审计报告'}
        busy={isDrafting}
        disabled={!project}
        onSubmit={() => void work.startDrafting(project)}
      >
        <div>
          <p className="mb-1 text-caption text-muted">意见类型</p>
          <Chips label="意见类型" options={AUDIT_OPINION_TYPES} {...field('opinion')} />
        </div>
        {warning && <Notice tone="warn">{warning}</Notice>}
        <div className="grid grid-cols-2 gap-3">
          <TextField label="会计师事务所" placeholder={FIRM_EXAMPLE} {...field('firm')} />
          <TextField
            label="签字注册会计师"
            placeholder={`${SIGNERS_EXAMPLE}（用「、」分隔）`}
            {...field('signers')}
          />
        </div>
        <TextArea
          label="额外说明（可选，如核查发现摘要）"
          rows={2}
          placeholder="例：本次审计发现应收账款核销政策变更，已与管理层充分沟通..."
          {...field('context')}
        />
        <Checkbox checked={keyMatters.value} onChange={keyMatters.onChange}>
          包含关键审计事项段（CAS 1504）
          <span className="text-caption text-muted">— 上市公司 / IPO 申报必选</span>
        </Checkbox>
        <FailureNotice error={work.errorOf('draft')} />
      </Form>
    </Section>
  );
}
