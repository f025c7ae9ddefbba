/*
 * Defines the requests about an agent's scheduled workflows, in two kinds. Functions ending in
 * `Query` return options for a cached read and send nothing by themselves; the others send a
 * change at once and return a promise. Reads go through `load` or `keep`, which build the cache
 * key from the agent and the address suffix, while changes that answer with a record go through
 * `make`. The stores use the same query functions to name what has to be reloaded after a change,
 * so address and key stay in step.
 */
import { queryOptions } from '#page/service/queries/query.ts';
import {
  path,
  requestChange,
  requestJson,
  requestOk,
  type RequestOptions,
} from '#page/service/requests/request.ts';
import { list, member, optional, type Schema } from '#page/service/requests/schema.ts';
import * as records from './records.ts';

/**
 * The suffix is appended as it stands. A caller that has an id to put in builds the suffix with
 * the `path` tag too, rather than with a plain template string.
 */
const scheduledWorkflowsUrl = (agent: string, suffix: string) =>
  path`/api/${agent}/scheduled-workflows` + suffix;

/** A run is answered only when its experts have finished. */
const RUN = { method: 'POST', timeoutMs: 15 * 60_000, refused: '执行失败' } as const;
/**
 * Spread over no other options: both deletions pass it whole.
 */
const DELETE = { method: 'DELETE', refused: '删除失败' } as const;

/** Tasks also run by the clock, while the user looks on. */
const LIVE = { refetchInterval: 60_000 };

/**
 * The default `gcTime` of 0 drops the data as soon as no component uses it; `options` comes after
 * it and can override it. `queryKey` follows the options and can't be replaced by them. For agent
 * 'finance' and suffix '/schedules' the key is ['scheduled-workflows', 'finance', '/schedules'],
 * so every agent and address has an entry of its own.
 */
const load = <Value>(
  agent: string,
  suffix: string,
  schema: Schema<Value>,
  options: { gcTime?: number; refetchInterval?: number } = {},
) =>
  queryOptions({
    gcTime: 0,
    ...options,
    queryKey: ['scheduled-workflows', agent, suffix],
    // TanStack Query aborts this signal when the query is cancelled, which lets the request end
    // early.
    queryFn: ({ signal }) => requestJson(scheduledWorkflowsUrl(agent, suffix), schema, { signal }),
  });

/** A list that is still there when the user comes back to the page, until it has been loaded anew. */
const keep = <Value>(agent: string, suffix: string, schema: Schema<Value>) =>
  load(agent, suffix, schema, { gcTime: Infinity });

/** Gives the record under `key`; undefined where the answer has none, and only the list tells. */
const make = <Value>(
  agent: string,
  suffix: string,
  key: string,
  schema: Schema<Value>,
  options: RequestOptions,
): Promise<Value | undefined> =>
  requestChange(scheduledWorkflowsUrl(agent, suffix), member(optional(schema), key), {
    refused: '创建失败',
    ...options,
  });

/**
 * Combines both habits: the list stays in the cache after the page is left, and is fetched again
 * every 60 seconds while a component uses it.
 */
export const schedulesQuery = (agent: string) =>
  load(agent, '/schedules', list(records.workflowSchedule, 'schedules'), {
    gcTime: Infinity,
    ...LIVE,
  });

export const presetsQuery = (agent: string) =>
  keep(agent, '/presets', list(records.schedulePreset, 'presets'));

export const historyQuery = (agent: string, id: string) =>
  load(agent, path`/schedules/${id}/history`, list(records.scheduleExecution, 'executions'), LIVE);

export const stateQuery = (agent: string, id: string) =>
  load(agent, path`/schedules/${id}/state`, records.businessMemoryState);

/**
 * `preset_id` keeps the spelling of the service, because the shorthand makes the parameter name
 * the field name in the body.
 */
export const createFromPreset = (agent: string, preset_id: string) =>
  make(agent, '/schedules/from-preset', 'schedule', records.workflowSchedule, {
    body: { preset_id },
  });

export const createSchedule = (agent: string, body: records.ScheduleRequest) =>
  make(agent, '/schedules', 'schedule', records.workflowSchedule, { body });

export const pauseSchedule = (agent: string, id: string) =>
  requestOk(scheduledWorkflowsUrl(agent, path`/schedules/${id}/pause`), {
    method: 'POST',
    refused: '暂停失败',
  });

export const resumeSchedule = (agent: string, id: string) =>
  requestOk(scheduledWorkflowsUrl(agent, path`/schedules/${id}/resume`), {
    method: 'POST',
    refused: '恢复失败',
  });

export const deleteSchedule = (agent: string, id: string) =>
  requestOk(scheduledWorkflowsUrl(agent, path`/schedules/${id}`), DELETE);

/**
 * `RUN` replaces the default refusal text of `make`, since the options are spread last, and allows
 * 15 minutes for the answer. The answer carries the finished execution, which the store turns into
 * a notification.
 */
export const triggerExecution = (agent: string, id: string) =>
  make(agent, path`/schedules/${id}/trigger`, 'execution', records.scheduleExecution, RUN);

export const pipelinesQuery = (agent: string) =>
  keep(agent, '/pipelines', list(records.agentPipeline, 'pipelines'));

export const pipelinePresetsQuery = (agent: string) =>
  keep(agent, '/pipeline-presets', list(records.pipelinePreset, 'presets'));

/**
 * Unlike the history of a task, this is not polled; the store reloads it after a run.
 */
export const pipelineRunsQuery = (agent: string, id: string) =>
  load(agent, path`/pipelines/${id}/runs`, list(records.agentPipelineRun, 'runs'));

export const createPipelineFromPreset = (agent: string, preset_id: string) =>
  make(agent, '/pipelines/from-preset', 'pipeline', records.agentPipeline, { body: { preset_id } });

export const createPipeline = (agent: string, body: records.PipelineRequest) =>
  make(agent, '/pipelines', 'pipeline', records.agentPipeline, { body });

export const deletePipeline = (agent: string, id: string) =>
  requestOk(scheduledWorkflowsUrl(agent, path`/pipelines/${id}`), DELETE);

/**
 * Waits as long as a task's run does, but reads no record from the answer. What came of the run is
 * seen by loading `pipelineRunsQuery` again.
 */
export const runPipeline = (agent: string, id: string) =>
  requestOk(scheduledWorkflowsUrl(agent, path`/pipelines/${id}/run`), RUN);

/**
 * The suffix, question mark included, is part of the cache key. Take the key from this function,
 * as the page does, instead of writing it out.
 */
export const marketQuery = (agent: string) =>
  keep(agent, '/templates/market?', list(records.marketTemplate, 'templates'));

/**
 * Tells only whether the installation was accepted. The new task or pipeline shows up once the
 * lists are reloaded, which the market's store sees to.
 */
export const installTemplate = (agent: string, template_id: string) =>
  requestOk(scheduledWorkflowsUrl(agent, '/templates/install'), {
    body: { template_id },
    refused: '安装失败',
  });
