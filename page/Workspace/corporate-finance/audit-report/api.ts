/*
 * The service calls behind both audit report pages, with the shapes that their answers are read
 * into. The types are inferred from those schemas, so a changed field reaches the pages through
 * the compiler. Each call but the project list brings its own words for a refusal.
 */
import { queryOptions } from '#page/service/queries/query.ts';
import { path, requestFile, requestJson } from '#page/service/requests/request.ts';
import { flag, list, number, record, text, type Infer } from '#page/service/requests/schema.ts';

const BASE = '/api/finance/audit';

const project = record({
  id: text,
  name: text,
  company_id: text,
  company_name: text,
  fiscal_year: text,
  audit_type: text,
  status: text,
});

const coverage = record({
  all_covered: flag,
  summary: text,
  coverage: list(record({ fiscal_year: text, covered: flag, status: text })),
  missing_years: list(text),
});

const draft = record({
  report_content: text,
  key_findings_count: number,
  high_risk_count: number,
  placeholders: list(text),
});

export type AuditProject = Infer<typeof project>;
export type IpoCoverageResult = Infer<typeof coverage>;
export type AuditReportDraft = Infer<typeof draft>;
export type ReportFormat = 'docx' | 'pdf';

export const auditProjectsQuery = queryOptions({
  queryKey: ['audit-report', 'projects'],
  // The signal lets the query abort a request that is no longer wanted.
  queryFn: ({ signal }) => requestJson(`${BASE}/projects`, list(project, 'projects'), { signal }),
});

export const checkCoverage = (company_id: string) =>
  requestJson(`${BASE}/ipo-coverage-check`, coverage, {
    body: { company_id },
    refused: '核查失败',
  });

export async function draftReport(projectId: string, body: object): Promise<AuditReportDraft> {
  // Only the id goes through the `path` tag, which escapes it: a/1 becomes a%2F1 and stays one
  // segment.
  const answer = await requestJson(BASE + path`/projects/${projectId}/draft-report`, draft, {
    body,
    refused: '起草失败',
  });
  // An answer without text counts as a failure, so an empty report never becomes a draft.
  if (!answer.report_content) throw new Error('起草失败：服务未返回报告内容');
  return answer;
}

export const exportReport = (projectId: string, body: object) =>
  requestFile(BASE + path`/projects/${projectId}/export-report`, { body, refused: '导出失败' });
