import { ServiceError } from '#page/service/errors.ts';
import { path } from '#page/service/requests/request.ts';
import { list, number, optional, record, text, type Infer } from '#page/service/requests/schema.ts';
import { engineJson } from './request.ts';

const optionalText = optional(text);

const createdInstance = record({
  instance_id: text,
  workflow_name: optionalText,
  status: optionalText,
  progress_percent: optional(number),
  total_steps: optional(number),
  steps: optional(
    list(
      record({
        step_id: optionalText,
        id: optionalText,
        step_name: optionalText,
        name: optionalText,
        status: optionalText,
      }),
    ),
  ),
});

/** What the engine tells of an instance that it has made or started; step names come in two forms. */
export type CreatedInstance = Infer<typeof createdInstance>;

/** Has the engine make an instance and start it. Throws when it could not even be made. */
export async function createAndStartWorkflowInstance(
  agent: string,
  body: object,
): Promise<CreatedInstance> {
  let instance: CreatedInstance | undefined;
  try {
    instance = await engineJson(agent, '/instances', createdInstance, {
      body: { ...body, solution_id: agent },
    });
    const start = path`/instances/${instance.instance_id}/start`;
    return await engineJson(agent, start, createdInstance, { method: 'POST' });
  } catch (error) {
    // One whose start was refused is there all the same.
    if (instance && error instanceof ServiceError) return instance;
    throw error;
  }
}
