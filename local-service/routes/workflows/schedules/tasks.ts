/*
 * Stores recurring tasks per account and kind of agent, and serves the routes that create, pause,
 * resume, trigger and delete them. New tasks pass through addTask and newTask, whatever their
 * settings come from. Manual triggers and the clock both call execute on the stored task, so they
 * share one history and one set of counters. Lists omit the history, which has its own route.
 */
import { accountsOf, hoursSince, newId } from '#local-service/core/records.ts';
import type { Service } from '#local-service/core/service.ts';
import { HttpError, routes, textOf } from '#local-service/http/routes.ts';
import { agentList, found, type AgentRequest } from './agent-list.ts';
import { execute, memoryOf } from './executions.ts';
import { taskPresets } from './presets.ts';
import type { Task } from './records.ts';

type Settings = Record<string, unknown>;

/**
 * The order matters: settings may override the prompt and the 09:00 default above the spread, but
 * not the fields below it. So a request can't choose its id, bring a history or start out paused.
 */
const newTask = (settings: Settings): Task & Settings => ({
  prompt: settings['description'],
  preferred_hour: 9,
  preferred_minute: 0,
  ...settings,
  schedule_id: newId('schedule'),
  name: textOf(settings['name']),
  status: 'active',
  total_runs: 0,
  self_healed_runs: 0,
  history: [],
});

function seed(): Task[] {
  const [brief, receivables] = taskPresets;
  const weekly = newTask({ ...receivables, name: `${receivables.name}（演示）` });
  // Oldest first, a week (168 hours) apart: the first lies 4 × 168 = 672 hours further back than
  // the last. execute puts each at the front of the history, so running them in this order leaves
  // the latest first.
  const outcomes = ['completed', 'completed', 'failed', 'self_healed', 'completed'] as const;
  outcomes.forEach((status, week) =>
    execute(weekly, 'schedule', status, hoursSince(9, 1) + (outcomes.length - 1 - week) * 168),
  );
  // The status is set after newTask, which makes every task active. The clock passes over a paused
  // one.
  return [weekly, { ...newTask({ ...brief, name: `${brief.name}（演示）` }), status: 'paused' }];
}

/**
 * Shared by agentList and allTasks, so that the clock sees the same tasks as the routes.
 */
const LIST = 'scheduled-tasks';
const tasks = agentList<Task>(LIST, {
  key: 'schedule_id',
  missing: '定时任务不存在',
  seed,
});

/** Of all accounts and kinds of agents. */
export const allTasks = (service: Service): Task[] =>
  accountsOf<Task[]>(service, LIST).flatMap((lists) => Object.values(lists).flat());

const listed = ({ history: _history, ...task }: Task) => task;

export const addTask = (request: AgentRequest, settings: Settings) => ({
  schedule: listed(tasks(request).add(newTask(settings))),
});

export const taskRoutes = routes({
  'GET /api/{kind}/scheduled-workflows/presets': () => ({ presets: taskPresets }),
  'GET /api/{kind}/scheduled-workflows/schedules': (request) => ({
    schedules: tasks(request).all.map(listed),
  }),
  'POST /api/{kind}/scheduled-workflows/schedules': (request) => {
    // Blank text counts as missing. The check belongs to this route alone: task presets have no
    // expert_id and would fail it in addTask.
    if (!['name', 'expert_id', 'prompt'].every((key) => textOf(request.body[key]).trim())) {
      throw new HttpError(422, '请填写任务名称、专家和提示词');
    }
    return addTask(request, request.body);
  },
  'POST /api/{kind}/scheduled-workflows/schedules/from-preset': (request) =>
    addTask(
      request,
      found(
        taskPresets.find(({ id }) => id === request.body['preset_id']),
        '模板不存在',
      ),
    ),
  'POST /api/{kind}/scheduled-workflows/schedules/{id}/pause': (request) => {
    // Stops only the clock; a manual trigger doesn't look at the status.
    tasks(request).get(request.path.id).status = 'paused';
  },
  'POST /api/{kind}/scheduled-workflows/schedules/{id}/resume': (request) => {
    // Times that passed during the pause aren't made up for, because the clock looks only at the
    // span since its last tick.
    tasks(request).get(request.path.id).status = 'active';
  },
  'DELETE /api/{kind}/scheduled-workflows/schedules/{id}': (request) =>
    tasks(request).remove(request.path.id),
  'POST /api/{kind}/scheduled-workflows/schedules/{id}/trigger': (request) => ({
    execution: execute(tasks(request).get(request.path.id), 'manual'),
  }),
  'GET /api/{kind}/scheduled-workflows/schedules/{id}/history': (request) => ({
    executions: tasks(request).get(request.path.id).history,
  }),
  'GET /api/{kind}/scheduled-workflows/schedules/{id}/state': (request) =>
    memoryOf(tasks(request).get(request.path.id)),
});
