/*
 * The audit report workspace: check a company's year coverage, pick an audit project, have a
 * report drafted, then edit and export it. `useReportWork` holds the form, the draft and the
 * running requests, and its result is handed to each child that needs them. The coverage check
 * stands apart from the picked project and has a company id of its own. A draft carries its own
 * project, which may differ from the one that is selected.
 */
import { Building2, FileText, Search } from 'lucide-react';
import { useKept } from '#page/session/kept.ts';
import { useQuery } from '#page/service/queries/query.ts';
import { QueryView } from '#page/service/queries/QueryView.tsx';
import { Button } from '#page/ui/actions/Button.tsx';
import { Badge } from '#page/ui/data/Badge.tsx';
import { TextField } from '#page/ui/fields/TextField.tsx';
import { PageHeader } from '#page/ui/layout/PageHeader.tsx';
import { Panel } from '#page/ui/layout/Panel.tsx';
import { Section } from '#page/ui/layout/Section.tsx';
import { EmptyState } from '#page/ui/states/EmptyState.tsx';
import { usePassing } from '#page/ui/states/use-passing.ts';
import { ListBox } from '#page/ui/overlays/ListBox.tsx';
import { addToast } from '#page/ui/overlays/toasts/toasts.ts';
import { ipoProjectsQuery } from '../ipo-prep/api.ts';
import { FailureNotice } from '../shared/FailureNotice.tsx';
import { RefreshButton } from '../shared/RefreshButton.tsx';
import { auditProjectsQuery, type AuditProject } from './api.ts';
import { AuditProjectList } from './AuditProjectList.tsx';
import { CoverageResult } from './CoverageResult.tsx';
import { DraftEditor } from './DraftEditor.tsx';
import { DraftingForm } from './DraftingForm.tsx';
import { useReportWork, type Draft, type Failure, type ReportWork } from './use-report-work.ts';

export function AuditReportPanel() {
  const projects = useQuery(auditProjectsQuery);
  // The whole project is kept, not just its id, so the selection can be used before the list has
  // loaded.
  const [selected, setSelected] = useKept<AuditProject | undefined>(
    'audit-report/project',
    undefined,
  );
  const work = useReportWork({
    keptAs: 'audit-report',
    failure: usePassing<Failure>(6000),
    keyMattersAtFirst: false,
    keepsEmptySigners: false,
    // For a project named 甲公司 with the year 2022 this gives 甲公司_2022审计报告; the extension isn't part
    // of it.
    fileName: ({ name, fiscal_year }) => `${name}_${fiscal_year}审计报告`,
    onDrafted: () => addToast('审计报告草稿已生成', 'success'),
  });
  const { draft } = work;

  async function select(project: AuditProject) {
    // Picking the draft's own project again keeps the draft and asks nothing.
    if (project.id !== draft?.project.id) {
      // The question comes before any change, so a refusal leaves both the draft and the selection
      // as they were.
      if (!(await work.mayDiscardDraft())) return;
      work.setDraft(undefined);
    }
    // Reached only once the old draft is gone or belongs to this project.
    setSelected(project);
  }

  return (
    <Panel width="reading">
      <PageHeader title="审计报告" note="AI 起草 · Word/PDF 导出 · IPO 年审覆盖核查">
        <RefreshButton query={projects} />
      </PageHeader>
      <CoverageCheck work={work} />
      <Section title="选择审计项目" note={projects.data && `${projects.data.length} 个项目`}>
        <QueryView query={projects} errorTitle="审计项目加载失败">
          {(loaded) => (
            <AuditProjectList
              projects={loaded}
              selected={selected}
              onSelect={(project) => void select(project)}
            />
          )}
        </QueryView>
      </Section>
      <DraftingForm work={work} project={selected} />
      {draft && (
        <DraftEditor
          work={work}
          draft={draft}
          rows={20}
          hint="可直接在文本框中编辑，修改完成后点击导出。【待补充：xxx】为需企业方填写的信息。"
        >
          <Findings draft={draft} />
        </DraftEditor>
      )}
      {!draft && !work.isDrafting && (
        <EmptyState
          icon={FileText}
          title="选择审计项目后，点击「AI 起草审计报告」"
          text="支持无保留/保留/否定/无法表示四种意见类型，符合中国审计准则（CAS）"
        />
      )}
    </Panel>
  );
}

/** The companies that projects name; any other can be typed. */
function useKnownCompanies() {
  // Either list counts as empty until it has loaded, so the choice grows as answers arrive, and a
  // failed query only makes it shorter.
  const projects = [
    ...(useQuery(auditProjectsQuery).data ?? []),
    ...(useQuery(ipoProjectsQuery).data ?? []),
  ];
  // The id is what gets sent to the check, so a project without one has nothing to offer here.
  const known = projects.filter(({ company_id }) => company_id);
  // One entry for each company: the Map keeps the place of the first project with an id but the
  // data of the last. Two projects of demo-company thus give a single option, labelled with the
  // later one's company name or, if that is empty, its project name.
  return [...new Map(known.map((one) => [one.company_id, one])).values()].map(
    ({ company_id, company_name, name }) => ({ id: company_id, label: company_name || name }),
  );
}

function CoverageCheck({ work }: { work: ReportWork }) {
  // Both are rendered on their own terms: a failed check puts its notice above the last result and
  // doesn't remove it.
  const { checking, coverage } = work;
  const companies = useKnownCompanies();
  const [companyId, setCompanyId] = useKept('audit-report/company', '');
  // Typing and choosing from the list both write `companyId`, so Enter and the button send
  // whichever came last. An empty id is passed on too, and the user is then told to fill it in.
  const check = () => checking.mutate(companyId);
  return (
    <Section title="IPO 年审覆盖度核查（三年一期）">
      <div className="space-y-2">
        <div className="flex gap-2">
          <div className="flex-1">
            <TextField
              label="企业 ID"
              labelHidden
              placeholder="企业 UUID"
              value={companyId}
              onChange={setCompanyId}
              onEnter={check}
            />
          </div>
          {companies.length > 0 && (
            <ListBox label="企业" options={companies} value={companyId} onChange={setCompanyId}>
              <Button icon={Building2}>选择企业</Button>
            </ListBox>
          )}
          <Button icon={Search} busy={checking.isPending} onClick={check}>
            检查
          </Button>
        </div>
        <FailureNotice error={work.errorOf('coverage')} />
        {coverage && (
          <CoverageResult result={coverage}>
            {coverage.missing_years.length > 0 && (
              <p className="text-caption text-muted">
                缺失年度需委托会计师事务所补充年审，对应的外部审计或年度审计项目建立后，此处即可显示覆盖。
              </p>
            )}
          </CoverageResult>
        )}
      </div>
    </Section>
  );
}

function Findings({
  draft: { key_findings_count, high_risk_count, placeholders },
}: {
  draft: Draft;
}) {
  // Serves as text and as switch. Two placeholders give '，2 处待补充' at the end of the sentence and
  // bring up the badges; with none the empty string adds nothing and hides them. The badges are
  // keyed by index because the same placeholder may occur twice.
  const open = placeholders.length > 0 ? `，${placeholders.length} 处待补充` : '';
  return (
    <>
      <p className="text-muted">{`发现 ${key_findings_count} 项（高风险 ${high_risk_count} 项）${open}`}</p>
      {open && (
        <div className="flex flex-wrap items-center gap-1.5">
          <span className="text-caption text-muted">需补充内容：</span>
          {placeholders.map((placeholder, index) => (
            <Badge key={index} tone="warn">
              <span className="truncate" title={placeholder}>
                {placeholder}
              </span>
            </Badge>
          ))}
        </div>
      )}
    </>
  );
}
