/*
 * Turns the workflows of the solutions into the source text of a TypeScript module and compares it
 * with the file in the local service. A difference fails the test until a run with -u writes the
 * file anew.
 */
import { expect, test } from 'vitest';
import { SOLUTIONS } from './index.ts';

const HEAD = `// Written by page/solutions/workflow-steps.test.ts: run it with -u after changing a workflow.

/** \`expert\` is "agent.expert", or empty; a step that a person confirms ends with true. */
type StepRow = [label: string, expert: string, byPerson?: true];

/** By "solution/workflow". */
// prettier-ignore
export const WORKFLOWS: Record<string, [name: string, ...steps: StepRow[]]> = {`;

// The service imports nothing of the page, so its list of steps is generated.
test('the local service knows the steps of every workflow', async () => {
  const rows = SOLUTIONS.flatMap((solution) =>
    solution.workflows.map(({ id, name, steps }) => {
      // An expert's step gives ["label", "finance.tax_consultant"]; one without an agent gives
      // ["label", "", true].
      const stepRows = steps.map(({ label, agent, expert, mode }) => [
        label,
        agent ? `${agent}.${expert}` : '',
        ...(mode || !agent ? [true] : []),
      ]);
      // Workflow ids are checked for repetition only within a solution, so the key carries the
      // solution's id too.
      return `  "${solution.id}/${id}": ${JSON.stringify([name, ...stepRows])},`;
    }),
  );
  await expect([HEAD, ...rows, '};\n'].join('\n')).toMatchFileSnapshot(
    '../../local-service/routes/workflows/streams/workflows.generated.ts',
  );
});
