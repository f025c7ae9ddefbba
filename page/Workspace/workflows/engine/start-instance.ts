import { path } from '#page/service/requests/request.ts';
import {
  list,
  mapped,
  number,
  optional,
  record,
  text,
  type Infer,
} from '#page/service/requests/schema.ts';
import { engineChange } from './request.ts';

const optionalText = optional(text);

const createdInstance = record({
  instance_id: text,
  workflow_name: optionalText,
  status: optionalText,
  progress_percent: optional(number),
  total_steps: optional(number),
  /** Absent, too, where the engine lists none. */
  steps: mapped(
    list(
      record({
        step_id: optionalText,
        id: optionalText,
        step_name: optionalText,
        name: optionalText,
        status: optionalText,
      }),
    ),
    (steps) => (steps.length > 0 ? steps : undefined),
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
    const created = await engineChange(agent, '/instances', createdInstance, {
      body: { ...body, solution_id: agent },
    });
    if (!created.instance_id) throw new Error('服务没有说明创建了哪个工作流，请先核对');
    instance = created;
    const address = path`/instances/${instance.instance_id}/start`;
    const started = await engineChange(agent, address, createdInstance, { method: 'POST' });
    // The reply may say as little as that it runs.
    const { status: _before, ...made } = instance;
    return { ...made, ...started, instance_id: started.instance_id || made.instance_id };
  } catch (error) {
    // It is there all the same: tried again, the user would have two.
    if (instance) return { status: 'draft', ...instance };
    throw error;
  }
}
