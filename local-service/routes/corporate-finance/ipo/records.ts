/*
 * Defines an IPO project with its four work areas and keeps the projects as account records,
 * seeded with one example. BLANK_WORK turns the templates into pending items; it is one shared
 * object, so it must be cloned before anything is written to it. Scoring and status changes then
 * alter the items in place.
 */
import { accountRecords } from '#local-service/core/records.ts';
import { DEMO_COMPANY, EXAMPLE } from '../examples.ts';
import { CHAPTERS, CHECKLIST, CHECKS, MILESTONES } from './templates.ts';

interface Check {
  id: string;
  category: string;
  item_name: string;
  status: string;
  severity?: string;
  finding?: string;
  /** Scored without a look at the company. */
  is_demo?: boolean;
}

interface Chapter {
  id: string;
  chapter_no: number;
  title: string;
  status: string;
  /** Called drafted, without a draft. */
  is_demo?: boolean;
}

/** What each initialisation creates. */
export const BLANK_WORK = {
  checks: CHECKS.map(([category, item_name], index): Check => ({
    id: `check_${index}`,
    category,
    item_name,
    status: 'pending',
  })),
  chapters: CHAPTERS.map((title, index): Chapter => ({
    id: `chapter_${index}`,
    chapter_no: index + 1,
    title,
    status: 'pending',
  })),
  checklist: Object.entries(CHECKLIST).flatMap(([module, items]) =>
    Object.entries(items).map(([item, output], index) => ({
      id: `${module}_${index}`,
      item: `[${module}] ${item}`,
      module_id: `DD::${module}`,
      output,
      status: 'pending',
      priority: index === 0 ? 'high' : 'normal',
    })),
  ),
  milestones: MILESTONES.map((title) => ({ title, status: 'pending' })),
};

/**
 * Derived from the blank items, so a field added there reaches the type of a project's work;
 * checks and chapters are annotated to allow their optional fields.
 */
export type Work = typeof BLANK_WORK;

export interface Project {
  id: string;
  company_id: string;
  name: string;
  company_name: string;
  target_board: string;
  industry: string;
  sponsor: string;
  auditor: string;
  lawyer: string;
  status: string;
  work: Work;
}

/**
 * Looks each check up by its item name, so the name must stay the same as in the template. A row
 * with a finding hands on its status and severity; one without, or an unknown name, gives a pass.
 */
export function score(checks: Check[]): void {
  for (const check of checks) {
    const [, , found] = CHECKS.find(([, name]) => name === check.item_name) ?? [];
    Object.assign(
      check,
      found
        ? { status: found[0], severity: found[1], finding: EXAMPLE + found[2] }
        : { status: 'pass', is_demo: true },
    );
  }
}

function example(): Project {
  const work = structuredClone(BLANK_WORK);
  // slice copies the array but not its items, so scoring the slice changes the first six checks of
  // work itself.
  score(work.checks.slice(0, 6));
  for (const [index, status] of ['final', 'reviewed', 'completed'].entries())
    work.chapters[index]!.status = status;
  for (const item of [...work.checklist.slice(0, 5), ...work.milestones.slice(0, 3)])
    item.status = 'completed';
  return {
    id: 'ipo_demo',
    company_id: DEMO_COMPANY.id,
    name: '远川科技 IPO 辅导项目（演示）',
    company_name: `${DEMO_COMPANY.name}（演示）`,
    target_board: 'star_market',
    industry: '半导体设备',
    sponsor: '岚峰证券',
    auditor: '明衡会计师事务所',
    lawyer: '砚山律师事务所',
    status: 'preparation',
    work,
  };
}

export const projects = accountRecords<Project>('ipo-projects', {
  key: 'id',
  missing: 'IPO 项目不存在',
  seed: () => [example()],
});

/**
 * The areas use different words for finished work, so one list covers them; a status outside it
 * counts as open.
 */
export const isDone = ({ status }: { status: string }) =>
  ['pass', 'completed', 'reviewed', 'final'].includes(status);
