/*
 * Turns the stored values of a project into the words shown for it.
 */
import { lookUp } from '#page/ui/format/index.ts';
import type { IpoProject } from './api.ts';

export const IPO_TARGET_BOARDS = {
  main_board: '沪深主板',
  chinext: '创业板',
  star_market: '科创板',
  bse: '北交所',
};

/**
 * A board that is not in the table is shown by its raw value.
 */
export const boardLabel = (board: string): string => lookUp(IPO_TARGET_BOARDS, board) ?? board;

/**
 * An empty company name gives way to the project's name.
 */
export const companyOf = (project: Pick<IpoProject, 'name' | 'company_name'>): string =>
  project.company_name || project.name;
