/*
 * Turns the solution catalogue into TypeScript source for the local service and compares it with
 * the generated files there. The rows are built from SOLUTIONS once, when the module loads, and
 * each test joins one set with its head and closing line. A changed name, tagline, colour, agent
 * role or workflow step therefore fails here until the snapshots are updated.
 */
import { expect, test } from 'vitest';
import { SOLUTIONS } from './index.ts';

/**
 * Ends with a line break, so the heads below, which go on with another one, leave a blank line
 * after this notice.
 */
const HEAD = `// Written by page/solutions/local-service-data.test.ts: run it with -u after changing a solution.
`;

/**
 * Opens an array that the test closes with "] as const;", which keeps the literal types in the
 * generated file.
 */
const SOLUTIONS_HEAD = `${HEAD}
// prettier-ignore
export const SOLUTIONS = [`;

/**
 * The type is written into the generated file too, so the compiler can check the rows there. The
 * tuple puts the workflow's name first and its steps after it.
 */
const WORKFLOWS_HEAD = `${HEAD}
/** \`expert\` is "agent.expert", or empty; a step that a person confirms ends with true. */
type StepRow = [label: string, expert: string, byPerson?: true];

/** By "solution/workflow". */
// prettier-ignore
export const WORKFLOWS: Record<string, [name: string, ...steps: StepRow[]]> = {`;

/**
 * Only these fields are copied, so edits to a description, theme or prompt leave the service's
 * table unchanged.
 */
const solutions = SOLUTIONS.map(({ id, name, tagline, color, agents }) => {
  // The service gets the role texts of the agents, not their ids, in the order of the definition.
  const team = agents.map(({ role }) => role);
  return `  ${JSON.stringify({ id, name, tagline, color, team })},`;
});

/**
 * A solution with an empty workflow list adds no rows. The solution id in the key keeps workflows
 * apart when two solutions use the same workflow id.
 */
const workflows = SOLUTIONS.flatMap((solution) =>
  solution.workflows.map(({ id, name, steps }) => {
    // The third element is present only when it is true. A step with a mode gets it, and so does a
    // step without an agent, whose expert is then empty: ["签发", "", true]. An ordinary step stays
    // a pair, such as ["财务健康诊断", "finance.finance_accountant"].
    const stepRows = steps.map(({ label, agent, expert, mode }) => [
      label,
      agent ? `${agent}.${expert}` : '',
      ...(mode || !agent ? [true] : []),
    ]);
    // The key is put between quotes without escaping, so ids must contain no quotes or
    // backslashes; the names and labels are escaped by JSON.stringify.
    return `  "${solution.id}/${id}": ${JSON.stringify([name, ...stepRows])},`;
  }),
);

// The service imports nothing of the page, so what both know is generated.
test.each([
  ['users/solutions', [SOLUTIONS_HEAD, ...solutions, '] as const;\n']],
  ['workflows/streams/workflows', [WORKFLOWS_HEAD, ...workflows, '};\n']],
])('the local service has the same %s', async (file, lines) => {
  // The path is relative to this test, so "users/solutions" leads to
  // local-service/routes/users/solutions.generated.ts. The comparison is asynchronous, and without
  // the await a mismatch would not reliably fail the test.
  await expect(lines.join('\n')).toMatchFileSnapshot(
    `../../local-service/routes/${file}.generated.ts`,
  );
});
