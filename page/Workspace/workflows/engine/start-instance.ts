import { at, post, workflowOsFetch, workflowOsUrl } from './request.ts';

/** What the engine tells of an instance that it has made or started; step names come in two forms. */
export interface CreatedInstance {
  instance_id: string;
  workflow_name?: string;
  status?: string;
  progress_percent?: number;
  total_steps?: number;
  steps?: {
    step_id?: string;
    id?: string;
    step_name?: string;
    name?: string;
    status?: string;
  }[];
}

/** Has the engine make an instance and start it; undefined when it could not even be made. */
export async function createAndStartWorkflowInstance(
  agent: string,
  body: object,
): Promise<CreatedInstance | undefined> {
  try {
    const request = post({ ...body, solution_id: agent });
    const made = await workflowOsFetch(workflowOsUrl(agent, '/instances'), request);
    if (!made.ok) return undefined;
    const instance = (await made.json()) as CreatedInstance;
    const start = workflowOsUrl(agent, at`/instances/${instance.instance_id}/start`);
    const started = await workflowOsFetch(start, post());
    return started.ok ? ((await started.json()) as CreatedInstance) : instance;
  } catch {
    return undefined;
  }
}
