/*
 * Merges the four groups into one record keyed by calculator name, and lists it as pairs of name
 * and question.
 */
import type { Question, Questions } from '../question.ts';
import { cost } from './cost.ts';
import { finance } from './finance.ts';
import { legal } from './legal.ts';
import { pulmonary } from './pulmonary.ts';

/**
 * The Questions type requires every calculator name, so one missing from all groups fails to
 * compile.
 */
export const QUESTIONS: Questions = { ...finance, ...legal, ...cost, ...pulmonary };

export const ALL_QUESTIONS = Object.entries<Question>(QUESTIONS);
