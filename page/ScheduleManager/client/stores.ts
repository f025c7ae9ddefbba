/*
 * Joins the requests to the query cache and offers them to the components as three hooks: tasks,
 * pipelines and the template market. The first two build on `useManagedList`, whose `attempt`
 * records what is under way, catches failures and answers with a boolean. Within an attempt the
 * request goes first and the cached list is edited only after it succeeded, so a refused change
 * leaves the list as it was. Runs reload the queries they may have altered, whether they succeeded
 * or not.
 */
import { reload, useMutation, useQuery } from '#page/service/queries/query.ts';
import { addToast } from '#page/ui/overlays/toasts/toasts.ts';
import * as api from './api.ts';
import { notifySchedulerResult } from './notify.ts';
import type { PipelineRequest, ScheduleRequest } from './records.ts';
import { useManagedList } from './use-managed-list.ts';

/** An agent's recurring tasks. No action throws: each answers whether it succeeded, and sets `error`. */
export function useScheduleStore(agent: string) {
  // `attempt`, `edit` and `create` are taken out so that the spread below hands components only
  // the error, `clearError`, `loading` and `isBusy`.
  const { query, attempt, edit, create, ...state } = useManagedList(api.schedulesQuery(agent));
  const presets = useQuery(api.presetsQuery(agent));
  // The attempt is named after the target status: pausing the task with id 7 runs as 'paused 7',
  // and `isBusy` has to be asked for exactly that.
  const setStatus = (id: string, status: string, send: typeof api.pauseSchedule) =>
    attempt(`${status} ${id}`, async () => {
      await send(agent, id);
      edit((all) => all.map((one) => (one.schedule_id === id ? { ...one, status } : one)));
    });

  return {
    ...state,
    schedules: query,
    presets: presets.data ?? [],
    // Clearing the message is a step of its own, because the error of a failed change is kept
    // apart from the query and a new load would not remove it.
    refresh() {
      state.clearError();
      void query.refetch();
      void presets.refetch();
    },
    createFromPreset: (id: string) => create(() => api.createFromPreset(agent, id)),
    createSchedule: (request: ScheduleRequest) => create(() => api.createSchedule(agent, request)),
    pauseSchedule: (id: string) => setStatus(id, 'paused', api.pauseSchedule),
    resumeSchedule: (id: string) => setStatus(id, 'active', api.resumeSchedule),
    // Known to `isBusy` as 'delete' and the id. The row leaves the cached list without waiting for
    // a new load.
    deleteSchedule: (id: string) =>
      attempt(`delete ${id}`, async () => {
        await api.deleteSchedule(agent, id);
        edit((all) => all.filter((one) => one.schedule_id !== id));
      }),
    // The notification is sent before the reload, and only if the answer held an execution.
    // `finally` waits for the promise it is given, so the attempt stays busy until the reload has
    // ended. It passes a failure on, so the attempt still answers false. List, history and state
    // are reloaded after a failure too, since the run may have left traces.
    triggerExecution: (id: string) =>
      attempt(`run ${id}`, () =>
        api
          .triggerExecution(agent, id)
          .then((execution) => execution && notifySchedulerResult(execution))
          .finally(() =>
            reload(
              api.schedulesQuery(agent).queryKey,
              api.historyQuery(agent, id).queryKey,
              api.stateQuery(agent, id).queryKey,
            ),
          ),
      ),
  };
}
export type ScheduleStore = ReturnType<typeof useScheduleStore>;

/** The same for its chains of experts. */
export function usePipelineStore(agent: string) {
  const { query, attempt, edit, create, ...state } = useManagedList(api.pipelinesQuery(agent));
  const presets = useQuery(api.pipelinePresetsQuery(agent));

  return {
    ...state,
    pipelines: query,
    pipelinePresets: presets.data ?? [],
    refresh() {
      state.clearError();
      void query.refetch();
      void presets.refetch();
    },
    createPipelineFromPreset: (id: string) => create(() => api.createPipelineFromPreset(agent, id)),
    createPipeline: (request: PipelineRequest) => create(() => api.createPipeline(agent, request)),
    deletePipeline: (id: string) =>
      attempt(`delete ${id}`, async () => {
        await api.deletePipeline(agent, id);
        edit((all) => all.filter((one) => one.pipeline_id !== id));
      }),
    // Sends no notification, as the answer brings no record. The runs and the list are loaded
    // again instead, after a failure as well.
    runPipeline: (id: string) =>
      attempt(`run ${id}`, () =>
        api
          .runPipeline(agent, id)
          .finally(() =>
            reload(api.pipelinesQuery(agent).queryKey, api.pipelineRunsQuery(agent, id).queryKey),
          ),
      ),
  };
}
export type PipelineStore = ReturnType<typeof usePipelineStore>;

/** The shared templates; an installed one becomes a task or a pipeline of the agent. */
export function useTemplateMarketStore(agent: string) {
  // Uses the query directly rather than `useManagedList`, because the market list itself is never
  // edited here; an installation changes the two other lists.
  const marketTemplates = useQuery(api.marketQuery(agent));
  const install = useMutation({
    mutationFn: (id: string) => api.installTemplate(agent, id),
    onSuccess: () => addToast('模板已安装', 'success'),
    reloads: [api.schedulesQuery(agent).queryKey, api.pipelinesQuery(agent).queryKey],
  });
  // `variables` is the id last passed to `mutate`, and it outlives the request. Checking
  // `isPending` first makes the id undefined once the installation has ended.
  return {
    marketTemplates,
    installTemplate: install.mutate,
    installingId: install.isPending ? install.variables : undefined,
  };
}
