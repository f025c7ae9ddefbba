/*
 * Describes the answers of the IPO service as schemas and wraps its requests as query options or
 * plain functions. The exported types are inferred from the same schemas that read the answers, so
 * changing a schema changes the type for every caller. Addresses within one project start from
 * projectAddress, and the dashboard's query key starts from workAreasKey, the key that the
 * mutations of the screens name in their reloads.
 */
import { queryOptions } from '#page/service/queries/query.ts';
import { path, requestChange, requestJson } from '#page/service/requests/request.ts';
import {
  flag,
  list,
  member,
  number,
  optional,
  record,
  text,
  type Infer,
} from '#page/service/requests/schema.ts';

const BASE = '/api/finance/ipo';
export const projectAddress = (id: string): string => BASE + path`/projects/${id}`;

const project = record({
  id: text,
  name: text,
  company_id: text,
  company_name: text,
  target_board: text,
  sponsor: text,
  auditor: text,
  status: text,
});

const assessment = record({
  summary: text,
  results: list(
    record({
      board_label: text,
      eligible: flag,
      met_conditions: list(text),
      unmet_conditions: list(text),
      /** Their figures were left empty. */
      undecided_conditions: list(text),
      recommendation: text,
    }),
  ),
});

// A figure that is missing must not read as 0%.
const figure = optional(number);
/**
 * Milestones carry no is_demo, so their line on the dashboard cannot be marked as demo data.
 */
const summary = record({
  compliance: record({ total: figure, pass_rate: figure, is_demo: flag }),
  prospectus: record({ total: figure, approved_rate: figure, is_demo: flag }),
  milestones: record({ total: figure, completed_rate: figure }),
});

const readiness = record({ readiness_score: figure, ai_summary: text });

export type IpoProject = Infer<typeof project>;
export type BoardAssessmentResult = Infer<typeof assessment>;
export type IpoDashboardSummary = Infer<typeof summary>;
/**
 * Each value is also the end of the request's address, as runIpoInitialise appends it unchanged: a
 * different spelling here calls a different endpoint.
 */
export type InitialiseKey =
  | 'compliance/diagnose'
  | 'prospectus/init'
  | 'due-diligence/init'
  | 'init-milestones';

export const ipoProjectsQuery = queryOptions({
  queryKey: ['ipo-prep', 'projects'],
  queryFn: ({ signal }) => requestJson(`${BASE}/projects`, list(project, 'projects'), { signal }),
});

/** The summary and the lists of one project: a change to one of them may show in all. */
export const workAreasKey = (id: string) => ['ipo-prep', 'work-areas', id];

export const dashboardQuery = (id: string) =>
  queryOptions({
    queryKey: [...workAreasKey(id), 'dashboard'],
    queryFn: ({ signal }) => requestJson(`${projectAddress(id)}/dashboard`, summary, { signal }),
  });

export const assessBoards = (body: object) =>
  requestJson(`${BASE}/board-assessment`, assessment, {
    body,
    refused: '评估失败',
  });

/**
 * The status is written after the spread, so it replaces a status that fields may hold: a project
 * is sent as 'preparation' whatever the form contains.
 */
export const createIpoProject = (fields: object) =>
  requestChange(`${BASE}/projects`, project, {
    body: { ...fields, status: 'preparation' },
    refused: '创建失败',
  });

/** Gives the service's message, where it has one: the answer may be empty. */
export const runIpoInitialise = (id: string, key: InitialiseKey): Promise<string> =>
  requestChange(`${projectAddress(id)}/${key}`, member(text, 'message'), {
    body: { overwrite: false },
    refused: '初始化失败',
  });

/**
 * An empty diagnosis text falls through to the whole answer as indented JSON, so the user still
 * sees what came back.
 */
export const runAiDiagnosis = (id: string): Promise<string> =>
  requestJson(
    `${projectAddress(id)}/ai-diagnosis`,
    (answer) => member(text, 'diagnosis')(answer) || JSON.stringify(answer, null, 2),
    { body: { focus_areas: [] } },
  );

/**
 * Turns the answer into one text, so that it can share the display of the diagnosis. A score of 0
 * is printed as 0, because ?? replaces only a missing one with N/A.
 */
export async function runReviewReadiness(id: string): Promise<string> {
  const answer = await requestJson(`${projectAddress(id)}/review-readiness`, readiness, {
    // It is scored only now.
    timeoutMs: 300_000,
  });
  return `**审核就绪度评分：${answer.readiness_score ?? 'N/A'} 分**\n\n${answer.ai_summary}`;
}
