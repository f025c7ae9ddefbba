import { makeLocalId } from '#page/service/local-id.ts';
import { useSolutionStore } from '#page/session/solution-store.ts';

/** Names one run, towards the service and in its trace. */
export const newClientRunId = (): string => makeLocalId('local-', 36);

const clientRunIdField = (clientRunId: string | undefined) =>
  clientRunId ? { client_run_id: clientRunId } : {};

function billingContextFields() {
  const billing = useSolutionStore.getState().getBillingContext();
  return {
    solution_id: billing?.solutionId || undefined,
    solution_role: billing?.solutionRole || undefined,
    sub_account_id: billing?.subAccountId || undefined,
  };
}

/** What every request of a run carries beside its own fields. */
export const sharedFields = (clientRunId: string | undefined) => ({
  ...clientRunIdField(clientRunId),
  ...billingContextFields(),
});

/** The agents don't agree on the name of the question. */
export const questionFields = (text: string) => ({ request: text, query: text, question: text });
