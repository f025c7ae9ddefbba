/*
 * Checks the links between each solution's data and the pages it shares with others, by really
 * routing prompts, mounting pages and pressing buttons. The helpers return lists of readable
 * complaints instead of asserting, so that one failing run names what is wrong across the tabs it
 * went through. The first test gathers them per solution: scenarios, then quick questions, buttons
 * and typed commands tab by tab, and the design header last. The second compares the ids named by
 * task definitions with what the solutions showing them hold. Button presses go through the one
 * WorkspaceNavStore, which is put back before each press.
 */
import { act } from 'react';
import { expect, test } from 'vitest';
import { commandText, SOLUTIONS, type SolutionDefinition } from '#page/solutions/index.ts';
import { mount } from '#page/testing/mount.tsx';
import { stubService } from '#page/testing/stub-service.ts';
import { routeQueryToAgent } from './chat/engine/routing/route.ts';
import { offersTab, workScreenTabs } from './frame/tabs/tab-lists.ts';
import { DesignHeader } from './knowledge/design-engine/DesignHeader.tsx';
import { definitionOf } from './practice/task-pages/definitions/index.ts';
import { TaskPage } from './practice/task-pages/TaskPage.tsx';
import { TodayTab } from './practice/today/TodayTab.tsx';
import { OPENING_TAB, WorkspaceNavStore } from './shared/navigation/nav-store.ts';
import { isTraditional } from './shared/traditional.ts';

// What a solution's own data and the pages that it shares with others lead to, for all solutions at once.

const has = (items: { id: string }[] | undefined, id: string | null) =>
  id === null || items?.some((item) => item.id === id);

/** A scenario is answered by whom it names, wherever the conversation has been; it holds no invented case. */
const lostScenarios = (solution: SolutionDefinition): string[] =>
  (solution.scenarios ?? []).flatMap(({ id, prompt, expert, agentRole }) => {
    // Routes the prompt once with each agent's index as the active one, since the active agent can
    // influence the choice.
    const chosen = solution.agents.map((_, active) => routeQueryToAgent(prompt, solution, active));
    // An expert may be written with a dotted ending, of which the part before the first dot is the
    // agent's id: 'tax.vat' asks for 'tax'.
    const found = chosen.every(
      ({ agent }) =>
        (!expert || agent?.id === expert.split('.')[0]) &&
        (!agentRole || agent?.role === agentRole),
    );
    // A scenario that names neither expert nor role is reported too. One scenario can yield both
    // complaints.
    return [
      ...(found && (expert || agentRole) ? [] : [`${id} is answered by somebody else`]),
      ...(/\d/.test(prompt.replace('101 号文', '')) ? [`${id} invents figures`] : []),
    ];
  });

/** A ready question names its trade so well that the same expert answers, whoever was active or has run a scenario. */
const strayQuestions = (solution: SolutionDefinition, tab: string): string[] => {
  const { quickActions = [] } = definitionOf(tab, isTraditional(solution.id)) ?? {};
  const scenarios = (solution.scenarios ?? []).map(({ prompt }) => prompt);
  return quickActions.flatMap(({ label, prompt }) => {
    const chosen = [
      ...solution.agents.map((_, active) => routeQueryToAgent(prompt, solution, active)),
      ...scenarios.map((scenario) => {
        // The conversation starts with agent 0, the scenario picks an agent, and the question is
        // then asked with that agent active and the scenario as its history.
        const { agentIndex } = routeQueryToAgent(scenario, solution, 0);
        return routeQueryToAgent(prompt, solution, agentIndex, [scenario]);
      }),
    ];
    // The set folds equal roles together, so one entry means that each route led to the same role.
    const roles = [...new Set(chosen.map(({ agent }) => agent?.role))];
    return roles.length === 1 ? [] : [`${tab}: ${label} goes to ${roles.join(' or ')}`];
  });
};

/** The home page also opens pages that the solution has no tab for. */
const offers = (solution: SolutionDefinition, page: string, tab: typeof nav.activeTab) =>
  page === 'today' || tab === OPENING_TAB || offersTab(solution, tab);

/**
 * Taken once as the snapshot that each press starts from; an earlier button's pending workflow or
 * prompt would otherwise be counted against the next one.
 */
const nav = WorkspaceNavStore.getInitialState();

/** Presses everything on a page, and tells what leads to something that the solution doesn't have. */
async function deadLinks(solution: SolutionDefinition, page: string): Promise<string[]> {
  const dead: string[] = [];
  // The list is fixed when it is queried, so buttons that a press brings up are not pressed in
  // this round.
  for (const button of document.querySelectorAll('button')) {
    WorkspaceNavStore.setState(nav);
    await act(async () => button.click());
    const { activeTab, activeTool, pendingWorkflowId, pendingPrompt } =
      WorkspaceNavStore.getState();
    const commands = solution.slashCommands.map(commandText) as (string | null)[];
    // A pending workflow is judged in place of the tab. A prompt counts only when it starts with a
    // slash, and must then equal a command in full; null for the tool or prompt passes.
    const lives =
      has(solution.tools, activeTool) &&
      (pendingWorkflowId
        ? has(solution.workflows, pendingWorkflowId)
        : offers(solution, page, activeTab)) &&
      (!pendingPrompt?.startsWith('/') || commands.includes(pendingPrompt));
    if (!lives) dead.push(`${page}: ${button.textContent}`);
  }
  return dead;
}

test.each(SOLUTIONS.map((solution) => [solution.id, solution] as const))(
  '%s has everything that its scenarios and pages lead to',
  async (_, solution) => {
    stubService({ '*': {} });
    const found = lostScenarios(solution);
    const show = await mount(null);
    for (const tab of workScreenTabs(solution)) {
      found.push(...strayQuestions(solution, tab));
      if (tab === 'today') await show(<TodayTab solution={solution} tab={tab} />);
      else if (definitionOf(tab, isTraditional(solution.id)))
        await show(<TaskPage solution={solution} taskId={tab} />);
      else continue;
      // Tabs with neither page were skipped above, as the document would still show the page of an
      // earlier tab.
      found.push(...(await deadLinks(solution, tab)));
      // What the guides tell people to type.
      const typed = document.body.textContent.match(/(?<=输入 )\/\p{Script=Han}+/gu) ?? [];
      // The pattern drops the words before the slash and stops at the first character that isn't
      // Han: '输入 /查账，' yields '/查账'.
      const commands = new Set<string>(solution.slashCommands.map(commandText));
      found.push(...typed.filter((command) => !commands.has(command)));
    }
    await show(<DesignHeader solution={solution} onText={() => undefined} onRestore={undefined} />);
    found.push(...(await deadLinks(solution, 'design-engine')));
    expect(found).toEqual([]);
  },
);

test('the task pages name only what a solution that shows them has', () => {
  const lost = SOLUTIONS.flatMap((solution) => workScreenTabs(solution)).flatMap((tab) => {
    const shownIn = SOLUTIONS.filter((solution) => workScreenTabs(solution).includes(tab));
    return [true, false].flatMap((hongKong) => {
      const users = shownIn.filter(({ id }) => isTraditional(id) === hongKong);
      const task = users.length > 0 && definitionOf(tab, hongKong);
      if (!task) return [];
      // Ids are pooled over the users of this variant: it is enough that one of them has a
      // workflow, scenario or tool that the shared page names.
      const held = new Set(
        users.flatMap(({ workflows, scenarios = [], tools }) =>
          [...workflows, ...scenarios, ...tools].map(({ id }) => id),
        ),
      );
      const named = [...task.workflowIds, ...task.scenarioIds, ...task.toolIds];
      return named.filter((id) => !held.has(id)).map((id) => `${tab}: ${id}`);
    });
  });
  expect(lost).toEqual([]);
});
