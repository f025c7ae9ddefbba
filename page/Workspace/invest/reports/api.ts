/*
 * Talks to the invest service about two kinds of report: it exports or checks a TORVA report, and
 * it distils a research report from a ticker or a PDF. Failed checks and distillings come back as
 * something to show: `checkTorvaReport` answers with a sentence, `distillReport` with a result.
 * The two distilling functions return loosely shaped objects, which `distillResult` brings into
 * one shape, so the caller need not know which source was used.
 */
import { errorStatusOf, failureText, ServiceError } from '#page/service/errors.ts';
import { path } from '#page/service/requests/request.ts';
import {
  anything,
  flag,
  isRecord,
  member,
  number,
  optional,
  record,
  text,
  type Infer,
} from '#page/service/requests/schema.ts';
import type { ToolDefinition } from '#page/solutions/tool-records.ts';
import { downloadToolExport } from '../../tools/export/download.ts';
import { investJson } from '../client/client.ts';
import { displayValue } from '../client/display.ts';
import { asRecord, pick } from '../client/values.ts';

/**
 * For the ticker 07901.HK and the format pdf the file is named `07901.HK_TORVA研报.pdf`, and the
 * format travels as a query parameter.
 */
const TORVA_EXPORT_TOOL = {
  id: 'torva-report-export',
  type: 'file-export',
  name: 'TORVA 研报',
  icon: '📄',
  agent: 'invest',
  apiPath: '/api/invest/torva/report/{ticker}/export',
  method: 'GET',
  fileNameTemplate: '{ticker}_TORVA研报.{ext}',
} satisfies Partial<ToolDefinition>;

export const exportTorvaReport = (ticker: string, market: string, format: string) =>
  downloadToolExport(TORVA_EXPORT_TOOL, { ticker, market }, format);

/** Answers what to tell the user, whatever the outcome. */
export async function checkTorvaReport(ticker: string): Promise<string> {
  try {
    const name = await investJson(
      path`/torva/report/${ticker}/summary`,
      member(text, 'company_name'),
      { timeoutMs: 10_000 },
    );
    return `✅ 已找到 ${name || ticker} 的 TORVA 研报，可直接导出。`;
  } catch (error) {
    // An error without a status, such as a lost connection or a reply that is not JSON, ends in
    // the network sentence; any other status not named here is shown as its number.
    const status = errorStatusOf(error);
    if (status === 404)
      return `⚠️ 尚无 ${ticker} 的 TORVA 研报，请先在"研究"标签对该股票完成分析。`;
    if (status === 401) return failureText(error);
    return status ? `服务器返回 ${status}` : '网络错误，无法检查研报状态';
  }
}

/** A module is meant to be a text; a list becomes its lines. */
const lines = (value: unknown): string =>
  [value]
    .flat()
    .map((line) => displayValue(line, ''))
    .join('\n')
    .trim();

const modules = record({
  rating: text,
  target_price: record({ base: optional(number), currency: text }),
  holding_period: text,
  /** Out of 100. */
  quality_score: optional(number),
  investment_thesis: lines,
  financial_forecast: lines,
  competitive_position: lines,
  catalysts: lines,
  cycle_position: optional(record({ stage: text, description: text })),
  capital_flows: lines,
  risks: lines,
});

/**
 * A bare `{ error }` comes out of this with `success` false, which is why most failure branches do
 * not set it.
 */
const distillResult = record({
  success: flag,
  detail: lines,
  error: lines,
  hint: lines,
  status_code: number,
  ticker: text,
  from_cache: flag,
  distilled_at: text,
  modules: optional(modules),
});

export type DistillModules = Infer<typeof modules>;
export type ReportDistillResult = Infer<typeof distillResult>;

async function distillTicker(ticker: string): Promise<unknown> {
  try {
    const body = asRecord(
      await investJson(path`/report/auto-distill/${ticker}`, anything, { method: 'POST' }),
    );
    // The nested `distill` object is spread last, so its fields win over those around it. The
    // ticker is looked for in the same order, with the requested one as the last resort.
    return {
      ...body,
      ...asRecord(body?.['distill']),
      ticker: pick(body, 'distill.ticker', 'ticker') ?? ticker,
    };
  } catch (error) {
    // Rethrown errors are put into words by the catch in `distillReport`.
    if (!(error instanceof ServiceError) || error.status === 401) throw error;
    if (error.status === 404) return { error: '服务尚未提供这项功能' };
    // `success` follows the spread, so the body of a refused request cannot count as a success. A
    // 502 with an HTML page has no such body and yields the text with "(HTTP 502)".
    return isRecord(error.body)
      ? { ...error.body, success: false }
      : { error: `服务器响应解析失败 (HTTP ${error.status})` };
  }
}

const pdfFailure = (body: unknown) => text(pick(body, 'error')) || 'PDF 解析失败';

async function distillPdf(pdf_url: string): Promise<unknown> {
  const body = await investJson('/report/pdf/parse', anything, {
    body: { pdf_url, auto_distill: true, max_pages: 30 },
    allowUnsuccessful: true,
    // A 401 keeps the service's own words; other refusals use the `error` in their body, such as
    // 文件过大 with a 413.
    refused: (status, words, refusal) =>
      status === 401 ? (words ?? '请求失败 (401)') : pdfFailure(refusal),
  });
  const distill = asRecord(pick(body, 'distill'));
  // Here `success` precedes the spread, so a value inside `distill` overrides it.
  return distill ? { success: true, ...distill, source_type: 'pdf' } : { error: pdfFailure(body) };
}

export type DistillMode = 'ticker' | 'pdf';

/** Never fails: a failure is a result without `success`. */
export const distillReport = ({ mode, source }: { mode: DistillMode; source: string }) =>
  (mode === 'pdf' ? distillPdf : distillTicker)(source)
    .catch((error: unknown) => ({ error: failureText(error) }))
    .then(distillResult);
