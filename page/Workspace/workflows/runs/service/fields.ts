import { makeLocalId } from '#page/service/local-id.ts';
import { useSolutionStore } from '#page/session/solution-store.ts';

/** Names one run, towards the service and in its trace. */
export const newClientRunId = (): string => makeLocalId('local-', 36);

/** What every request of a run carries beside its own fields. Asked for once: the user may change the solution. */
export function sharedFields(clientRunId: string | undefined) {
  const billing = useSolutionStore.getState().getBillingContext();
  return {
    client_run_id: clientRunId,
    solution_id: billing?.solutionId || undefined,
    solution_role: billing?.solutionRole || undefined,
    sub_account_id: billing?.subAccountId || undefined,
  };
}

export type SharedFields = ReturnType<typeof sharedFields>;

/** The agents don't agree on the name of the question. */
export const questionFields = (text: string) => ({ request: text, query: text, question: text });
