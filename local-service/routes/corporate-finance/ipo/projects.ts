/*
 * Serves the IPO projects of an account: listing, creation, board assessment and three views
 * computed from a project's work areas. Progress is never stored; dashboard, diagnosis and
 * readiness derive it at each request from the items' statuses through isDone. A new project
 * starts with empty areas, which the work-area routes fill later.
 */
import { newId } from '#local-service/core/records.ts';
import { routes, textOf } from '#local-service/http/routes.ts';
import { EXAMPLE, numbered } from '../examples.ts';
import { requiredText } from '../fields.ts';
import { assessBoards } from './boards.ts';
import { isDone, projects, type Project } from './records.ts';

/**
 * Leaves the given project alone, since the spread makes a copy; a key set to undefined drops out
 * when the answer is written as JSON.
 */
const withoutWork = (project: Project) => ({ ...project, work: undefined });

/**
 * An empty area counts as 0, which also avoids dividing by zero. Two done out of six gives 33.
 */
const percentDone = (items: { status: string }[]) =>
  items.length === 0 ? 0 : Math.round((100 * items.filter(isDone).length) / items.length);

function nextSteps({ work: { checks, chapters, checklist } }: Project): string[] {
  const areas = Object.entries<{ status: string }[]>({
    合规自检: checks,
    招股书章节: chapters,
    尽职调查: checklist,
  });
  // Findings come first, then one line per area. The example mark is taken off each finding
  // because the whole diagnosis already begins with it.
  return [
    ...checks.flatMap(({ finding }) =>
      finding ? [`整改：${finding.replace(EXAMPLE, '')}。`] : [],
    ),
    ...areas.map(([name, items]) =>
      items.length === 0
        ? `${name}尚未初始化。`
        : `${name}共 ${items.length} 项，尚有 ${items.filter((item) => !isDone(item)).length} 项未完成。`,
    ),
  ];
}

export const ipoRoutes = routes({
  'POST /api/finance/ipo/board-assessment': ({ body }) => assessBoards(body),
  'GET /api/finance/ipo/projects': (request) => ({
    projects: projects(request).all.map(withoutWork),
  }),

  'POST /api/finance/ipo/projects': (request) => {
    const { body } = request;
    return withoutWork(
      projects(request).add({
        id: newId('ipo'),
        company_id: newId('company'),
        name: requiredText(body['name'], '项目名称'),
        company_name: requiredText(body['company_name'], '公司名称'),
        target_board: requiredText(body['target_board'], '目标板块'),
        industry: textOf(body['industry']),
        sponsor: textOf(body['sponsor']),
        auditor: textOf(body['auditor']),
        lawyer: textOf(body['lawyer']),
        status: 'preparation',
        work: { checks: [], chapters: [], checklist: [], milestones: [] },
      }),
    );
  },

  'GET /api/finance/ipo/projects/{id}/dashboard': (request) => {
    const { checks, chapters, milestones } = projects(request).get(request.path.id).work;
    return {
      compliance: {
        total: checks.length,
        pass_rate: percentDone(checks),
        // Only the example scoring decides a check.
        is_demo: checks.some(({ status }) => status !== 'pending'),
      },
      prospectus: {
        total: chapters.length,
        approved_rate: percentDone(chapters),
        is_demo: chapters.some(({ is_demo }) => is_demo),
      },
      milestones: { total: milestones.length, completed_rate: percentDone(milestones) },
    };
  },

  'POST /api/finance/ipo/projects/{id}/ai-diagnosis': (request) => {
    const project = projects(request).get(request.path.id);
    return {
      diagnosis: `${EXAMPLE}${project.company_name}的待办事项：\n${numbered(nextSteps(project))}`,
    };
  },

  'GET /api/finance/ipo/projects/{id}/review-readiness': (request) => {
    const { checks, chapters, checklist } = projects(request).get(request.path.id).work;
    const [passed, written, examined] = [
      percentDone(checks),
      percentDone(chapters),
      percentDone(checklist),
    ];
    // Averages the rounded percentages, so the score can be checked against the text: 50, 33 and 0
    // give 83 / 3, rounded to 28. An area not yet initialised adds 0 and lowers the score.
    return {
      readiness_score: Math.round((passed + written + examined) / 3),
      ai_summary: `${EXAMPLE}评分为三项进度的平均值：合规自检 ${passed}%，招股书 ${written}%，尽职调查 ${examined}%。`,
    };
  },
});
