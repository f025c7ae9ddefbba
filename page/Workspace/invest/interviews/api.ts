/*
 * Turns the seed form into requests to the interview graph service and parses the answers. All
 * four requests go through interviewGraphPost, which unwraps the data or throws. generateGraph has
 * to come first: its asSent is the graph_result that the candidate and evidence requests take,
 * while the parsed graph is the form to read from.
 */
import { inChinese } from '#page/service/errors.ts';
import { anything } from '#page/service/requests/schema.ts';
import { investJson } from '../client/client.ts';
import { pick } from '../client/values.ts';
import { discoveredSources, evidenceResult, graphResult, stockCandidates } from './records.ts';
import { scopeOf, type SeedForm } from './seeds.ts';

/** The `data` of the answer; without it, `empty` is thrown. */
async function interviewGraphPost(step: string, body: object, empty: string): Promise<unknown> {
  const answer = await investJson(`/interview-graph/${step}`, anything, {
    body,
    // A reason in Chinese is passed on. Failing that, a status below 300 gives the message of the
    // step, and 500 gives "请求失败 (500)".
    refused: (status, reason) =>
      inChinese(reason) ?? (status < 300 ? empty : `请求失败 (${status})`),
  });
  const data = pick(answer, 'data');
  // An empty object passes this check and goes on to the parser of the step.
  if (data === undefined || data === null) throw new Error(empty);
  return data;
}

export const discoverSources = (form: SeedForm) =>
  interviewGraphPost(
    'discover-sources',
    { industry: form.industry.trim() || 'AI产业链', scope: scopeOf(form), limit: 8 },
    '访谈信源发现失败',
  ).then(discoveredSources);

export async function generateGraph(form: SeedForm) {
  const seed = {
    seed_type: form.seed_type,
    seed_value: form.seed_value.trim(),
    industry: form.industry.trim() || 'AI',
    scope: scopeOf(form),
    source_url: form.source_url.trim() || undefined,
  };
  // Taken before the request, so it marks the start of the build. It joins the returned seed but
  // not the body.
  const generated_at = Date.now();
  const body = { ...seed, max_depth: Number(form.depth), include_verification: true };
  // The service wants its graph back as it sent it.
  const asSent = await interviewGraphPost('generate', body, '访谈图谱返回为空');
  return { asSent, graph: graphResult(asSent), seed: { ...seed, generated_at } };
}

export const requestStockCandidates = (graph_result: unknown, form: SeedForm) =>
  interviewGraphPost(
    'stock-candidates',
    { graph_result, market_scope: scopeOf(form), limit: 8 },
    '选股线索返回为空',
  ).then(stockCandidates);

export const searchEvidence = (graph_result: unknown) =>
  interviewGraphPost(
    'evidence-discovery',
    { graph_result, max_fetch: 3, fetch_urls: true },
    '证据搜索返回为空',
  ).then(evidenceResult);
