/*
 * Fills, filters and updates the four work areas inside a project and draws its equity chart. An
 * area has to be initialised before scoring or drafting can find anything in it; until then
 * scoring answers 409 and drafting 404.
 */
import { HttpError, routes, type ApiRequest } from '#local-service/http/routes.ts';
import { equityChart } from './equity-chart.ts';
import { BLANK_WORK, isDone, projects, score, type Work } from './records.ts';

/**
 * Handlers change the object this returns and make no separate save, so they rely on it being the
 * stored one and not a copy.
 */
const workOf = (request: ApiRequest<'id'>) => projects(request).get(request.path.id).work;

/** Creates a work area's items; those that are there already are kept. */
const initialise = (area: keyof Work, name: string) => (request: ApiRequest<'id'>) => {
  const work = workOf(request);
  if (work[area].length > 0) return { message: `${name}已存在，原有内容保持不变` };
  // Cloned so that projects don't share items: otherwise scoring one project would change the
  // blank ones and the other projects made from them.
  Object.assign(work, { [area]: structuredClone(BLANK_WORK[area]) });
  return { message: `${name}已生成，共 ${work[area].length} 项` };
};

/** The items that match each of these query parameters that was sent. */
const filtered = <Item>(items: Item[], query: URLSearchParams, ...keys: (keyof Item & string)[]) =>
  items.filter((item) => keys.every((key) => !query.get(key) || item[key] === query.get(key)));

export const workAreaRoutes = routes({
  'POST /api/finance/ipo/projects/{id}/compliance/diagnose': initialise('checks', '合规检查项'),
  'POST /api/finance/ipo/projects/{id}/prospectus/init': initialise('chapters', '招股书章节'),
  'POST /api/finance/ipo/projects/{id}/due-diligence/init': initialise('checklist', '尽调清单'),
  'POST /api/finance/ipo/projects/{id}/init-milestones': initialise('milestones', '时间线'),

  'GET /api/finance/ipo/projects/{id}/compliance': (request) => ({
    items: filtered(workOf(request).checks, request.query, 'category', 'status'),
  }),

  'POST /api/finance/ipo/projects/{id}/ai-score/compliance': (request) => {
    const { checks } = workOf(request);
    if (checks.length === 0) throw new HttpError(409, '尚无检查项，请先初始化合规自检');
    score(checks);
    return { scored: checks.length };
  },

  'GET /api/finance/ipo/projects/{id}/prospectus': (request) => ({
    sections: workOf(request).chapters,
  }),

  'POST /api/finance/ipo/projects/{id}/ai-draft/prospectus': (request) => {
    // The key is compared as text, so section_key must be the string "3" to match chapter 3; the
    // number 3 finds nothing.
    const chapter = workOf(request).chapters.find(
      ({ chapter_no }) => String(chapter_no) === request.body['section_key'],
    );
    if (!chapter) throw new HttpError(404, '章节不存在');
    return Object.assign(chapter, { status: 'completed', is_demo: true });
  },

  'GET /api/finance/ipo/projects/{id}/due-diligence': (request) => {
    const items = filtered(workOf(request).checklist, request.query, 'module_id');
    // The counts cover the filtered items only, so with a module_id they describe that module and
    // not the whole checklist.
    const completed = items.filter(isDone).length;
    return { items, total: items.length, pending: items.length - completed, completed };
  },

  'POST /api/finance/ipo/projects/{id}/equity-chart': (request) =>
    equityChart(projects(request).get(request.path.id).company_name, request.body),
});
