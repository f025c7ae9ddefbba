/*
 * Serves the audit projects of an account: lists them, checks whether a company's audits cover the
 * years a filing needs, drafts a report and exports one. The draft takes its year from the stored
 * project, while the export takes its text from the request, so changes made to a draft in between
 * end up in the file.
 */
import { accountRecords } from '#local-service/core/records.ts';
import { download } from '#local-service/files/download.ts';
import { HttpError, routes, textOf } from '#local-service/http/routes.ts';
import { DEMO_COMPANY, EXAMPLE } from '../examples.ts';
import { lastYear, requiredText } from '../fields.ts';
import { reportPdf, reportWord } from './files.ts';
import { draftReport } from './report.ts';

/** Name, years after the last closed one, type, status. The oldest year of a filing is left open. */
const EXAMPLES = [
  ['远川科技年度财务报表审计', 0, 'annual', 'reporting'],
  ['远川科技上年度财务报表审计', -1, 'external', 'completed'],
  ['远川科技申报期审计', 1, 'ipo', 'fieldwork'],
  ['远川科技采购付款循环审计', 0, 'internal', 'planning'],
] as const;

/**
 * The id is built from the audit type, so each type may occur only once among the examples. Years
 * are counted from the last closed one and move along with the calendar.
 */
const examples = () =>
  EXAMPLES.map(([name, offset, audit_type, status]) => ({
    id: `audit_${audit_type}`,
    name: `${name}（演示）`,
    company_id: DEMO_COMPANY.id,
    company_name: DEMO_COMPANY.name,
    fiscal_year: lastYear() + offset,
    audit_type,
    status,
  }));

const projects = accountRecords('audit-projects', {
  key: 'id',
  missing: '审计项目不存在',
  seed: examples,
});

export const auditRoutes = routes({
  'GET /api/finance/audit/projects': (request) => ({ projects: projects(request).all }),

  'POST /api/finance/audit/ipo-coverage-check': (request) => {
    const company = requiredText(request.body['company_id'], '企业 ID');
    // Internal audits don't count towards a filing.
    const audits = projects(request).all.filter(
      (one) => one.company_id === company && one.audit_type !== 'internal',
    );
    // If the last closed year is 2024, this checks 2022 to 2025. An audit covers its year whatever
    // its status, which is passed on for display. The demo company's seeds cover all but the first
    // of the four.
    const coverage = [-2, -1, 0, 1].map((offset) => {
      const fiscal_year = lastYear() + offset;
      const audit = audits.find((one) => one.fiscal_year === fiscal_year);
      return { fiscal_year, covered: audit !== undefined, status: audit?.status };
    });
    const missing = coverage
      .filter(({ covered }) => !covered)
      .map(({ fiscal_year }) => fiscal_year);
    const verdict =
      missing.length > 0 ? `三年一期中尚缺 ${missing.join('、')} 年的审计。` : '三年一期均已覆盖。';
    // Without any audit that counts, all four years are missing, so the answer also names the
    // company that has some.
    const hint =
      audits.length > 0
        ? ''
        : `该企业没有审计项目；有审计项目的是演示企业「${DEMO_COMPANY.name}」。`;
    return {
      all_covered: missing.length === 0,
      summary: EXAMPLE + verdict + hint,
      coverage,
      missing_years: missing,
    };
  },

  'POST /api/finance/audit/projects/{id}/draft-report': (request) =>
    draftReport(projects(request).get(request.path.id).fiscal_year, request.body),

  'POST /api/finance/audit/projects/{id}/export-report': async (request) => {
    const { name } = projects(request).get(request.path.id);
    const { report_content, fmt, cpa_firm } = request.body;
    // Accepts both kinds of line ending; a carriage return left at the end would count towards the
    // title's length.
    const lines = requiredText(report_content, '报告内容').split(/\r?\n/);
    if (fmt === 'pdf') return download(`${name}.pdf`, await reportPdf(lines, name));
    if (fmt === 'docx') return download(`${name}.docx`, await reportWord(lines, textOf(cpa_firm)));
    // Reached for any other format, but only once the project and the text have been accepted.
    throw new HttpError(422, '只能导出 Word 或 PDF');
  },
});
