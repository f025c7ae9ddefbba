/*
 * Keeps group projects and their entities, and computes consolidated statements on request.
 * Requests are read into complete records first, so bad input is refused before a project changes.
 * Adding or removing an entity puts the project back to draft, and only a compute marks it as
 * computed again. Answers that carry a project leave out its entities, which have a route of their
 * own.
 */
import { newId } from '#local-service/core/records.ts';
import { HttpError, routes, textOf } from '#local-service/http/routes.ts';
import { figureOf, requiredText } from '../fields.ts';
import { consolidateIn } from './currencies.ts';
import { projects, type Project } from './records.ts';
import type { Entity } from './statements.ts';

type Body = Record<string, unknown>;

/**
 * Setting the field to undefined drops it from the JSON, while the stored project keeps its
 * entities.
 */
const withoutEntities = (project: Project) => ({ ...project, entities: undefined });

function wholeNumber(value: unknown, label: string, least: number, most: number): number {
  // Both bounds are allowed. A number sent as text, such as "12", is refused, not converted.
  if (typeof value === 'number' && Number.isInteger(value) && value >= least && value <= most)
    return value;
  throw new HttpError(422, `${label}应为 ${least} 至 ${most} 的整数`);
}

/**
 * A month that is null or absent is stored as null; any other value must be 1 to 12. Currency and
 * standard fall back to CNY and CAS.
 */
const readProject = (body: Body): Project => ({
  id: newId('group'),
  name: requiredText(body['name'], '项目名称'),
  group_name: requiredText(body['group_name'], '集团名称'),
  reporting_currency: textOf(body['reporting_currency']) || 'CNY',
  reporting_standard: textOf(body['reporting_standard']) || 'CAS',
  period_year: wholeNumber(body['period_year'], '报告年度', 1990, 2100),
  period_month:
    (body['period_month'] ?? null) === null
      ? null
      : wholeNumber(body['period_month'], '报告月份', 1, 12),
  period_label: textOf(body['period_label']),
  notes: textOf(body['notes']),
  status: 'draft',
  entities: [],
});

function readEntity(body: Body): Entity {
  const { entity_type: type, ownership_pct: holding } = body;
  // 0 and 100 are both valid holdings.
  if (typeof holding !== 'number' || holding < 0 || holding > 100)
    throw new HttpError(422, '持股比例应在 0 至 100 之间');
  // A missing statement is read as an empty one, so its figures go through figureOf like any
  // others. An unknown entity type becomes a subsidiary.
  const sheet = (body['balance_sheet'] ?? {}) as Body;
  const income = (body['income_statement'] ?? {}) as Body;
  return {
    id: newId('entity'),
    entity_name: requiredText(body['entity_name'], '主体名称'),
    entity_code: requiredText(body['entity_code'], '主体代码'),
    entity_type: type === 'parent' || type === 'associate' ? type : 'subsidiary',
    ownership_pct: holding,
    reporting_currency: 'CNY',
    balance_sheet: {
      total_assets: figureOf(sheet['total_assets']),
      total_liabilities: figureOf(sheet['total_liabilities']),
      equity: figureOf(sheet['equity']),
    },
    income_statement: {
      revenue: figureOf(income['revenue']),
      net_profit: figureOf(income['net_profit']),
    },
  };
}

/** A draft's statements are those of an earlier run, from other entities. */
function setEntities(project: Project, entities: Entity[]): void {
  // List and status change in one step, so a project with new entities can't still be marked as
  // computed.
  Object.assign(project, { entities, status: 'draft' });
}

export const consolidatedRoutes = routes({
  'GET /api/finance/consolidated': (request) => projects(request).all.map(withoutEntities),
  'POST /api/finance/consolidated': (request) =>
    withoutEntities(projects(request).add(readProject(request.body))),
  'DELETE /api/finance/consolidated/{id}': (request) => projects(request).remove(request.path.id),
  'GET /api/finance/consolidated/{id}/entities': (request) =>
    projects(request).get(request.path.id).entities,

  'POST /api/finance/consolidated/{id}/entities': (request) => {
    const project = projects(request).get(request.path.id);
    const entity = readEntity(request.body);
    if (project.entities.some(({ entity_code }) => entity_code === entity.entity_code))
      throw new HttpError(409, `主体代码 ${entity.entity_code} 已存在`);
    // The new list is a copy, so the check for a second parent can fail without leaving the entity
    // in the project.
    const entities = [...project.entities, entity];
    if (entities.filter(({ entity_type }) => entity_type === 'parent').length > 1)
      throw new HttpError(409, '一个项目只能有一家母公司');
    setEntities(project, entities);
    return entity;
  },

  'DELETE /api/finance/consolidated/{id}/entities/{entity}': (request) => {
    const project = projects(request).get(request.path.id);
    const others = project.entities.filter(({ id }) => id !== request.path.entity);
    // Equal lengths mean that no entity had this id.
    if (others.length === project.entities.length) throw new HttpError(404, '主体不存在');
    setEntities(project, others);
  },

  'POST /api/finance/consolidated/{id}/compute': (request) => {
    const project = projects(request).get(request.path.id);
    // This is also true of an empty list, so a project without entities is refused here too.
    if (project.entities.every(({ entity_type }) => entity_type === 'associate'))
      throw new HttpError(422, '请先添加母公司或子公司');
    // The statements are worked out before anything is assigned; if that throws, the project keeps
    // its old statements and status.
    return withoutEntities(
      Object.assign(project, consolidateIn(project.reporting_currency, project.entities), {
        status: 'computed',
      }),
    );
  },
});
