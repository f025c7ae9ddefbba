/*
 * Keeps pipelines per account and kind of agent, and simulates running them. Whether settings come
 * from a request body, a preset or a market template, they pass through addPipeline and
 * newPipeline, which validates them and assigns ids. A run finishes within its request:
 * runPipeline changes the stored pipeline and returns the new run. Lists leave the runs out, and a
 * route of their own returns them.
 */
import { hoursAgo, newId } from '#local-service/core/records.ts';
import { HttpError, routes, textOf } from '#local-service/http/routes.ts';
import { agentList, found, type AgentRequest } from './agent-list.ts';
import { pipelinePresets } from './presets.ts';

type Settings = Record<string, unknown>;

interface Pipeline {
  pipeline_id: string;
  name: string;
  description: string;
  steps: Settings[];
  total_runs: number;
  success_runs: number;
  last_run_at?: string;
  /** Oldest first. */
  runs: object[];
}

function newPipeline({ name, description, steps }: Settings): Pipeline {
  if (!textOf(name) || !Array.isArray(steps) || steps.length === 0) {
    throw new HttpError(422, '请填写名称，并至少添加一个步骤');
  }
  // Only name, description and steps are taken over, so a preset's own id is dropped. Within a
  // step the spread comes first, so that a step_id or order sent by the client is replaced; order
  // counts from 1.
  return {
    pipeline_id: newId('pipeline'),
    name: textOf(name),
    description: textOf(description),
    steps: steps.map((step: Settings, index) => ({
      ...step,
      step_id: newId('step'),
      order: index + 1,
    })),
    total_runs: 0,
    success_runs: 0,
    runs: [],
  };
}

/** Adds a made-up run in which every step succeeds. */
function runPipeline(pipeline: Pipeline, hours = 0) {
  const count = pipeline.steps.length;
  // Each step counts for six seconds, 1200 tokens in, 500 out and 0.12 in cost. With three steps
  // the run starts 18 seconds before it completes and costs 0.36.
  const run = {
    run_id: newId('run'),
    status: 'completed',
    triggered_at: hoursAgo(hours + (count * 6) / 3600),
    completed_at: hoursAgo(hours),
    step_results: pipeline.steps.map(({ agent_name, expert_id, prompt }) => ({
      agent_name,
      expert_id,
      status: 'completed',
      summary: `已完成（演示）：${textOf(prompt) || '本步骤没有提示词'}`,
    })),
    total_tokens_in: count * 1200,
    total_tokens_out: count * 500,
    total_cost_rmb: (count * 12) / 100,
  };
  // Appended, since runs are oldest first, whereas a task's history is latest first.
  pipeline.runs.push(run);
  pipeline.total_runs += 1;
  pipeline.success_runs += 1;
  // The time the run started, not the time it completed.
  pipeline.last_run_at = run.triggered_at;
  return run;
}

const pipelines = agentList<Pipeline>('agent-pipelines', {
  key: 'pipeline_id',
  missing: 'Pipeline 不存在',
  // The sample goes through newPipeline and runPipeline like any other, so its counters agree with
  // its one run, completed 26 hours ago.
  seed() {
    const [preset] = pipelinePresets;
    const pipeline = newPipeline({ ...preset, name: `${preset.name}（演示）` });
    runPipeline(pipeline, 26);
    return [pipeline];
  },
});

/**
 * Copies everything but the runs; the stored pipeline keeps them.
 */
const listed = ({ runs: _runs, ...pipeline }: Pipeline) => pipeline;

export const addPipeline = (request: AgentRequest, settings: Settings) => ({
  pipeline: listed(pipelines(request).add(newPipeline(settings))),
});

export const pipelineRoutes = routes({
  'GET /api/{kind}/scheduled-workflows/pipeline-presets': () => ({ presets: pipelinePresets }),
  'GET /api/{kind}/scheduled-workflows/pipelines': (request) => ({
    pipelines: pipelines(request).all.map(listed),
  }),
  'POST /api/{kind}/scheduled-workflows/pipelines': (request) => addPipeline(request, request.body),
  'POST /api/{kind}/scheduled-workflows/pipelines/from-preset': (request) =>
    addPipeline(
      request,
      found(
        pipelinePresets.find(({ id }) => id === request.body['preset_id']),
        '模板不存在',
      ),
    ),
  'DELETE /api/{kind}/scheduled-workflows/pipelines/{id}': (request) =>
    pipelines(request).remove(request.path.id),
  'POST /api/{kind}/scheduled-workflows/pipelines/{id}/run': (request) => ({
    run: runPipeline(pipelines(request).get(request.path.id)),
  }),
  'GET /api/{kind}/scheduled-workflows/pipelines/{id}/runs': (request) => ({
    runs: pipelines(request).get(request.path.id).runs,
  }),
});
