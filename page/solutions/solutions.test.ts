/*
 * Checks the solution records for mistakes that their types don't catch: repeated ids, references
 * to nothing, select defaults that aren't offered, conditions on unknown questions and untidy
 * texts. The helpers return lists of messages, empty when nothing is wrong, and one test per
 * solution joins them, so a failure shows its problems together. Two further tests compare the
 * catalogue with the files on disk and the summed counts with a snapshot.
 */
import { describe, expect, test } from 'vitest';
import { commandText, SOLUTIONS, type SolutionDefinition } from './index.ts';

// `npx vitest run --project page page/solutions/solutions.test.ts --reporter=verbose` lists every solution
// with its counts.

const files = Object.keys(import.meta.glob('./definitions/*.ts'));

/**
 * The start value 0 makes an empty list count as 0; without it `reduce` would throw.
 */
const sum = (numbers: number[]): number => numbers.reduce((total, one) => total + one, 0);

function countsOf({ agents, tools, workflows, ...solution }: SolutionDefinition) {
  const fields = tools.flatMap((tool) => tool.fields ?? []);
  return {
    agents: agents.length,
    tools: tools.length,
    fields: fields.length,
    options: sum(fields.map((field) => field.options?.length ?? 0)),
    workflows: workflows.length,
    steps: sum(workflows.map(({ steps }) => steps.length)),
    scenarios: solution.scenarios?.length ?? 0,
    commands: solution.slashCommands.length,
    quickActions: solution.quickActions?.length ?? 0,
    safetyRules: solution.safetyRules?.length ?? 0,
  };
}

/**
 * Reports an id wherever its first position is an earlier one: for a, b, a that is the last entry,
 * so three equal ids give two messages.
 */
const repeated = (list: string, ids: string[]): string[] =>
  ids.filter((id, at) => ids.indexOf(id) !== at).map((id) => `${list}: "${id}" stands twice`);

/**
 * Records without an id drop out, because `flatMap` flattens the empty array away. Steps may lack
 * one, and two such steps must not count as a repetition.
 */
const idsOf = (records: { id?: string }[] = []): string[] => records.flatMap(({ id }) => id ?? []);

/**
 * Ids need to be unique within their own list, so a tool and a workflow may share one. Field keys
 * are compared per tool and step ids per workflow.
 */
function repeatedIds(solution: SolutionDefinition): string[] {
  return [
    ...repeated('tools', idsOf(solution.tools)),
    ...repeated('workflows', idsOf(solution.workflows)),
    ...repeated('scenarios', idsOf(solution.scenarios)),
    ...repeated('quickActions', idsOf(solution.quickActions)),
    ...repeated('safetyRules', idsOf(solution.safetyRules)),
    ...repeated('slashCommands', solution.slashCommands.map(commandText)),
    ...solution.tools.flatMap(({ id, fields = [] }) =>
      repeated(
        `fields of ${id}`,
        fields.map(({ key }) => key),
      ),
    ),
    ...solution.workflows.flatMap(({ id, steps }) => repeated(`steps of ${id}`, idsOf(steps))),
  ];
}

function brokenTargets(solution: SolutionDefinition): string[] {
  // Tools and workflows go into one set, and both kinds of reference are looked up there; absent
  // ones are passed over.
  const known = new Set([...idsOf(solution.tools), ...idsOf(solution.workflows)]);
  const { slashCommands, quickActions = [], scenarios = [] } = solution;
  return [
    ...[...slashCommands, ...quickActions].flatMap(({ toolId, workflowId }) => [
      toolId,
      workflowId,
    ]),
    ...scenarios.map(({ workflowId }) => workflowId),
  ].flatMap((id) => (!id || known.has(id) ? [] : `no "${id}"`));
}

/** A select field offers its default; only select fields have options. */
const wrongFields = ({ tools }: SolutionDefinition): string[] =>
  tools.flatMap((tool) =>
    (tool.fields ?? []).flatMap(({ key, type, options, default: start }) => {
      // Without a default there is nothing to offer. The comparison is strict and option values
      // are strings, so a select whose default is the number 0 fails even if "0" is an option.
      const offered = start === undefined || options?.some(({ value }) => value === start);
      const right = type === 'select' ? options && offered : !options;
      return right ? [] : `options of ${tool.id}.${key}`;
    }),
  );

/** "key != answer" names an earlier question and the beginning of one of its options. */
const wrongQuestions = ({ onboarding }: SolutionDefinition): string[] =>
  (onboarding?.questions ?? []).flatMap(({ key, showIf }, at, all) => {
    if (!showIf) return [];
    // "size != small" splits into the key "size" and the answer "small", which an option such as
    // "small firm" satisfies by its beginning.
    const [earlier, answer = ''] = showIf.split(' != ');
    // The slice ends before the question itself, so a condition on itself or on a later question
    // finds nothing and is reported.
    const asked = all.slice(0, at).find((question) => question.key === earlier);
    return asked?.options.some((option) => option.startsWith(answer)) ? [] : `showIf of ${key}`;
  });

/** Blank texts, and blanks left over at either end. */
function untidyTexts(value: unknown, path = ''): string[] {
  // An empty string equals its trimmed self, hence the second condition.
  if (typeof value === 'string') return value === value.trim() && value ? [] : [`text ${path}`];
  if (typeof value !== 'object' || value === null) return [];
  // Works for arrays too, whose keys are the positions, so a message reads like "text
  // /tools/0/name".
  return Object.entries(value).flatMap(([key, part]) => untidyTexts(part, `${path}/${key}`));
}

const inWords = (counts: Record<string, number>): string =>
  Object.entries(counts)
    .map(([what, count]) => `${count} ${what}`)
    .join(', ');

describe('solutions', () => {
  // The loop runs while the tests are being collected, which puts the counts into their names.
  for (const solution of SOLUTIONS) {
    test(`${solution.id}: ${inWords(countsOf(solution))}`, () => {
      expect([
        ...repeatedIds(solution),
        ...brokenTargets(solution),
        ...wrongFields(solution),
        ...wrongQuestions(solution),
        ...untidyTexts(solution),
      ]).toEqual([]);
    });
  }

  test('each stands in the list once, in the file of its name', () => {
    // Both sides are sorted because the list has an order of its own. A missing file, an extra one
    // or an id listed twice makes them differ.
    const listed = SOLUTIONS.map(({ id }) => `./definitions/${id}.ts`);
    expect(listed.toSorted()).toEqual(files.toSorted());
  });

  // After a wanted change, `npx vitest run page/solutions -u` writes the new counts.
  test('nothing is missing from the whole', () => {
    const total: Record<string, number> = {};
    for (const [what, count] of SOLUTIONS.flatMap((one) => Object.entries(countsOf(one)))) {
      // A kind of record met for the first time starts from 0.
      total[what] = (total[what] ?? 0) + count;
    }
    expect(total).toMatchInlineSnapshot(`
      {
        "agents": 84,
        "commands": 146,
        "fields": 265,
        "options": 291,
        "quickActions": 116,
        "safetyRules": 115,
        "scenarios": 110,
        "steps": 549,
        "tools": 95,
        "workflows": 139,
      }
    `);
  });
});
