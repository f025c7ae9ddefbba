import { keptForms, useKept, useKeptForm, useKeptMutation } from '#page/session/kept.ts';
import { nameUnsent } from '#page/session/unsent.ts';
import { downloadFile } from '#page/files/download.ts';
import { useMutation } from '#page/service/queries/query.ts';
import { askToConfirm } from '#page/ui/overlays/ask-to-confirm.tsx';
import { addToast } from '#page/ui/overlays/toasts/toasts.ts';
import {
  checkCoverage,
  draftReport,
  exportReport,
  type AuditProject,
  type AuditReportDraft,
  type IpoCoverageResult,
  type ReportFormat,
} from './api.ts';

type Step = 'coverage' | 'draft' | 'export';
export type Failure = { step: Step; error: Error } | undefined;

/** A draft stays with the project it was written for, whichever is chosen later. */
export interface Draft extends AuditReportDraft {
  project: AuditProject;
  /** What the user has made of `report_content`. */
  text: string;
  /** What the last file was made of. */
  exported?: string;
}

/** By the screen that each was written on. */
type Drafts = Record<string, Draft | undefined>;

const isUnexported = ({ text, report_content, exported }: Draft): boolean =>
  text.trim() !== '' && text !== report_content && text !== exported;

nameUnsent(() =>
  keptForms<Drafts>('audit-drafts')
    .flatMap((drafts) => Object.values(drafts))
    .some((draft) => draft && isUnexported(draft))
    ? ['改过而未导出的审计报告草稿']
    : [],
);

interface Options {
  /** Under which its entries and its draft are kept. */
  keptAs: string;
  /** The screen holds the last failure, and decides for how long. */
  failure: readonly [Failure, (failure: Failure) => void];
  keyMattersAtFirst: boolean;
  keepsEmptySigners: boolean;
  /** Without the extension. */
  fileName: (project: AuditProject) => string;
  onDrafted?: () => void;
}

/** Coverage check, drafting and export, as the tab and the IPO workbench share them. */
export function useReportWork({ keptAs, failure: [failure, setFailure], ...options }: Options) {
  const { values, field } = useKeptForm(`${keptAs}/form`, {
    opinion: 'unqualified',
    firm: '',
    signers: '',
    context: '',
    keyMatters: options.keyMattersAtFirst,
  });
  const [coverage, setCoverage] = useKept<IpoCoverageResult | undefined>(
    `${keptAs}/coverage`,
    undefined,
  );
  const {
    values: drafts,
    setValues: setDrafts,
    field: draftField,
  } = useKeptForm<Drafts>('audit-drafts', {});
  const draft = drafts[keptAs];
  const setDraft = draftField(keptAs).onChange;
  const reportingAs = (step: Step) => ({
    onMutate: () => setFailure(undefined),
    onError: (error: Error) => setFailure({ step, error }),
    showsError: true,
  });

  const checking = useMutation({
    ...reportingAs('coverage'),
    mutationFn: async (companyId: string) => {
      if (!companyId.trim()) throw new Error('请先填写企业 ID');
      setCoverage(await checkCoverage(companyId));
    },
  });

  const drafting = useKeptMutation(`${keptAs}/drafting`, {
    ...reportingAs('draft'),
    mutationFn: async (project: AuditProject | undefined) => {
      if (!project) throw new Error('请先选择审计项目');
      setDraft(undefined);
      const names = values.signers.split('、').map((name) => name.trim());
      const answer = await draftReport(project.id, {
        opinion_type: values.opinion,
        ...(values.firm && { cpa_firm: values.firm }),
        ...(values.signers && {
          cpa_names: options.keepsEmptySigners ? names : names.filter(Boolean),
        }),
        include_key_audit_matters: values.keyMatters,
        ...(values.context && { context: values.context }),
      });
      setDraft({ ...answer, project, text: answer.report_content });
    },
    onSuccess: () => options.onDrafted?.(),
  });

  const exporting = useMutation({
    ...reportingAs('export'),
    mutationFn: async ({ project, text, fmt }: Draft & { fmt: ReportFormat }) => {
      const firm = values.firm && { cpa_firm: values.firm };
      const { blob } = await exportReport(project.id, { report_content: text, fmt, ...firm });
      const name = await downloadFile(blob, `${options.fileName(project)}.${fmt}`);
      // The user may have gone on writing, or to another tab.
      setDrafts((all) => {
        const now = all[keptAs];
        return now ? { ...all, [keptAs]: { ...now, exported: text } } : all;
      });
      return name;
    },
    onSuccess: (name) => addToast(`已下载 ${name}`, 'success'),
  });

  /** The service can draft again; what the user wrote into the draft exists nowhere else. */
  const mayDiscardDraft = async () =>
    !draft ||
    draft.text === draft.report_content ||
    askToConfirm({
      title: '放弃对草稿的修改？',
      text: '手工修改的内容将无法恢复。',
      action: '放弃修改',
      danger: true,
    });

  async function startDrafting(project: AuditProject | undefined) {
    if (await mayDiscardDraft()) drafting.mutate(project);
  }

  return {
    field,
    coverage,
    checking,
    draft,
    setDraft,
    mayDiscardDraft,
    startDrafting,
    isDrafting: drafting.isPending,
    exporting,
    errorOf: (step: Step) => (failure?.step === step ? failure.error : undefined),
  };
}

export type ReportWork = ReturnType<typeof useReportWork>;
