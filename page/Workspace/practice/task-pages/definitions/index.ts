/*
 * Merges the task sets into one table and finds a task by id. Hong Kong solutions try their own
 * set first and fall back to the table, as for `business-plan`.
 */
import { lookUp } from '#page/ui/format/index.ts';
import { financeTasks } from './finance.ts';
import { taskPageDefinitionsHk } from './hong-kong.ts';
import { investTasks } from './invest.ts';
import { legalTasks } from './legal.ts';
import type { TaskPageDefinition } from './records.ts';
import { staffingTasks } from './staffing.ts';

const taskPageDefinitions = { ...financeTasks, ...legalTasks, ...staffingTasks, ...investTasks };

export const definitionOf = (taskId: string, hongKong: boolean): TaskPageDefinition | undefined =>
  (hongKong ? lookUp(taskPageDefinitionsHk, taskId) : undefined) ??
  lookUp(taskPageDefinitions, taskId);
