/*
 * Requests and schemas for consolidation projects and their entities. Answers pass through a
 * schema that gives the screens typed fields and keeps the untouched answer under `received` for
 * the download. Reads are offered as query options whose keys the screens also use for reloading,
 * while changes are plain functions for mutations.
 */
import { inChinese } from '#page/service/errors.ts';
import { queryOptions } from '#page/service/queries/query.ts';
import { path, requestChange, requestJson, requestOk } from '#page/service/requests/request.ts';
import {
  isRecord,
  list,
  number,
  optional,
  record,
  text,
  type Infer,
  type Schema,
} from '#page/service/requests/schema.ts';

const BASE = '/api/finance/consolidated';

/** The download holds a record whole, with all the members that no screen reads. */
const keepingReceived = <Value>(schema: Schema<Value>): Schema<Value & { received: unknown }> =>
  Object.assign((value: unknown) => ({ ...schema(value), received: value }), { matches: isRecord });

/** Line key → amount, in the service's order. */
export type Statement = Record<string, unknown>;
/**
 * A value that is no record becomes undefined, which the screens read as "not computed yet".
 */
const statement = (value: unknown): Statement | undefined => (isRecord(value) ? value : undefined);

const project = keepingReceived(
  record({
    id: text,
    name: text,
    group_name: text,
    reporting_currency: text,
    reporting_standard: text,
    period_label: text,
    status: text,
    consolidated_bs: statement,
    consolidated_pl: statement,
  }),
);

const entity = keepingReceived(
  record({
    id: text,
    entity_name: text,
    entity_code: text,
    entity_type: text,
    ownership_pct: optional(number),
    balance_sheet: statement,
    income_statement: statement,
  }),
);

export type ConsolidationProject = Infer<typeof project>;
export type ConsolidationEntity = Infer<typeof entity>;

/**
 * A refusal without usable text falls back to its number: a bare 500 reads 错误 500.
 */
const refused = (status: number, serviceText?: string) =>
  inChinese(serviceText) ?? `错误 ${status}`;

const fetchProjects = (signal?: AbortSignal) =>
  requestJson(BASE, list(project, 'projects', 'items'), { signal });

export const projectsQuery = queryOptions({
  queryKey: ['consolidated', 'projects'],
  queryFn: ({ signal }) => fetchProjects(signal),
});

/**
 * The project's id is in the key, so each project's entities are cached and reloaded on their own.
 */
export const entitiesQuery = (projectId: string) =>
  queryOptions({
    queryKey: ['consolidated', 'entities', projectId],
    queryFn: ({ signal }) =>
      requestJson(BASE + path`/${projectId}/entities`, list(entity, 'entities', 'items'), {
        signal,
      }),
  });

export const createConsolidationProject = (body: object) =>
  requestChange(BASE, project, { body, refused });

export const deleteConsolidationProject = (id: string) =>
  requestOk(BASE + path`/${id}`, {
    method: 'DELETE',
    // With the reason 项目已锁定 this reads 删除失败：项目已锁定.
    refused: (_, reason) => (reason ? `删除失败：${reason}` : '删除失败'),
  });

export const addEntity = (projectId: string, body: object) =>
  requestOk(BASE + path`/${projectId}/entities`, { body, refused });

export const deleteEntity = (projectId: string, id: string) =>
  requestOk(BASE + path`/${projectId}/entities/${id}`, { method: 'DELETE', refused: '删除失败' });

/**
 * Resolves only with a project that has statements, so callers can treat success as "there is
 * something to show".
 */
export async function computeConsolidation(id: string): Promise<ConsolidationProject> {
  const answer = await requestChange(BASE + path`/${id}/compute`, project, {
    method: 'POST',
    timeoutMs: 60_000,
    refused,
  });
  // The service may answer without the statements; the project is then looked up by id in a newly
  // fetched list.
  const computed = answer.consolidated_bs
    ? answer
    : (await fetchProjects()).find((one) => one.id === id);
  // Reached when the list lacks the project too, or holds it without statements.
  if (!computed?.consolidated_bs) throw new Error('计算失败：服务未返回合并报表');
  return computed;
}
