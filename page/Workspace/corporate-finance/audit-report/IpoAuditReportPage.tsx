/*
 * The audit report page of a single IPO project: check its coverage, then draft, edit and export a
 * report from one of its audits. The list holds audits of all companies, cut down to the types in
 * `FILING_TYPES`, and the company's own audit is preselected. What is kept carries the project's
 * id in its key, so two IPO projects don't share choices or drafts. The draft remembers the audit
 * it was made from, and a later change of the selection doesn't touch it.
 */
import { Search } from 'lucide-react';
import { useState } from 'react';
import { useKept } from '#page/session/kept.ts';
import { failureText } from '#page/service/errors.ts';
import { useQuery } from '#page/service/queries/query.ts';
import { Button } from '#page/ui/actions/Button.tsx';
import { Badge } from '#page/ui/data/Badge.tsx';
import { Checkbox } from '#page/ui/fields/Checkbox.tsx';
import { Form } from '#page/ui/fields/Form.tsx';
import { SelectField } from '#page/ui/fields/SelectField.tsx';
import { TextField } from '#page/ui/fields/TextField.tsx';
import { PageHeader } from '#page/ui/layout/PageHeader.tsx';
import { Panel } from '#page/ui/layout/Panel.tsx';
import { Section } from '#page/ui/layout/Section.tsx';
import { FailureNotice } from '../shared/FailureNotice.tsx';
import type { IpoProject } from '../ipo-prep/api.ts';
import { companyOf } from '../ipo-prep/labels.ts';
import { auditProjectsQuery } from './api.ts';
import { CoverageResult } from './CoverageResult.tsx';
import { DraftEditor } from './DraftEditor.tsx';
import { AUDIT_OPINION_TYPES, FIRM_EXAMPLE, projectTitle, SIGNERS_EXAMPLE } from './labels.ts';
import { useReportWork, type Failure } from './use-report-work.ts';

/**
 * Other types, such as internal audits, aren't offered even if they belong to the company.
 */
const FILING_TYPES = new Set(['external', 'annual', 'ipo']);
/**
 * Shown only once the list has loaded and nothing in it fits, so neither loading nor a failed
 * request is mistaken for an empty list.
 */
const NO_PROJECTS = '暂无外部审计、年度审计或 IPO 审计项目，在服务中建立后即可选择';

interface Props {
  /** The IPO project. */
  project: Pick<IpoProject, 'id' | 'name' | 'company_id' | 'company_name'>;
  onBack: () => void;
}

export function IpoAuditReportPage({ project, onBack }: Props) {
  // Prefix of the kept keys: a project with the id 'ipo' gets 'ipo/ipo/audit', and its choice is
  // stored under 'ipo/ipo/audit/chosen'.
  const name = `ipo/${project.id}/audit`;
  const query = useQuery(auditProjectsQuery);
  const audits = query.data?.filter(({ audit_type }) => FILING_TYPES.has(audit_type)) ?? [];
  const [chosenId, setChosenId] = useKept<string | undefined>(`${name}/chosen`, undefined);
  // The project's own id stands in for a missing company id, both in the coverage request and in
  // the match below. Comparing the empty id itself would match any audit that has no company
  // either.
  const companyId = project.company_id || project.id;
  // Another company's audit is never chosen for the user.
  const own = audits.find(({ company_id }) => company_id === companyId);
  // Undefined means that the user hasn't chosen yet, and only then does the company's own audit
  // apply. Choosing the blank option stores '', which matches no audit, so the selection stays
  // empty and the form disabled. The same happens if the chosen audit has left the list.
  const selected = chosenId === undefined ? own : audits.find(({ id }) => id === chosenId);
  // Unlike the audit report panel, this page starts with the key audit matters ticked and sets no
  // `onDrafted` message.
  const work = useReportWork({
    keptAs: name,
    failure: useState<Failure>(),
    keyMattersAtFirst: true,
    keepsEmptySigners: true,
    // The year is that of the draft's audit: one of 2022 still gives 审计报告_2022 after an audit of
    // 2023 is selected.
    fileName: ({ fiscal_year }) => `审计报告_${fiscal_year}`,
  });
  const { field, checking, coverage, draft } = work;
  const keyMatters = field('keyMatters');

  return (
    <Panel width="reading">
      <PageHeader
        title="审计报告"
        note={companyOf(project)}
        mark={<Badge>IPO 近三年一期</Badge>}
        back={{ label: '← 项目仪表盘', onClick: onBack }}
      />
      <Section title="IPO 年审覆盖度核查">
        <div className="space-y-2">
          <Button
            icon={Search}
            busy={checking.isPending}
            onClick={() => checking.mutate(companyId)}
          >
            检查覆盖度
          </Button>
          <FailureNotice error={work.errorOf('coverage')} />
          {coverage && <CoverageResult result={coverage} />}
        </div>
      </Section>
      <Section title="AI 起草审计报告">
        <Form
          action="AI 起草审计报告"
          busy={work.isDrafting}
          disabled={!selected}
          onSubmit={() => void work.startDrafting(selected)}
        >
          <SelectField
            label="审计项目（外部年报审计）"
            options={[
              { value: '', label: '— 选择审计项目 —' },
              ...audits.map((audit) => ({
                value: audit.id,
                label: [audit.company_name, projectTitle(audit)].filter(Boolean).join(' · '),
              })),
            ]}
            value={selected?.id ?? ''}
            onChange={setChosenId}
            {...(query.data && audits.length === 0 && { note: NO_PROJECTS })}
            {...(query.error && { error: `审计项目加载失败：${failureText(query.error)}` })}
          />
          <div className="grid grid-cols-3 gap-3">
            <SelectField label="意见类型" options={AUDIT_OPINION_TYPES} {...field('opinion')} />
            <TextField label="会计师事务所" placeholder={FIRM_EXAMPLE} {...field('firm')} />
            <TextField
              label="签字注册会计师（用「、」分隔）"
              placeholder={SIGNERS_EXAMPLE}
              {...field('signers')}
            />
          </div>
          <Checkbox checked={keyMatters.value} onChange={keyMatters.onChange}>
            包含关键审计事项（CAS 1504，IPO/上市公司要求）
          </Checkbox>
          <FailureNotice error={work.errorOf('draft')} />
        </Form>
      </Section>
      {draft && (
        <DraftEditor
          work={work}
          draft={draft}
          rows={16}
          hint="可直接编辑上方文本，修改完成后导出"
        />
      )}
    </Panel>
  );
}
