import { useSolutionStore } from '#page/session/solution-store.ts';
import type { ToolDefinition } from '#page/solutions/tool-records.ts';
import { WorkspaceNavStore } from '../shared/navigation/nav-store.ts';
import { beginForm, formIn, useToolForms } from './forms.ts';

/** The solution's form for the calculator that a link names: `calc_iit?salary=8000`. */
export function formFor(id: string): ToolDefinition | undefined {
  const { tools = [] } = useSolutionStore.getState().currentSolution() ?? {};
  return tools.find(({ localScript }) => localScript === id.split('?')[0]);
}

/**
 * Shows the forms. With a "?" the link's own begins anew, filled in if it asks for all that is told. What was added since
 * stays where the form holds that already; where nothing was filled in, if the link in the same answer began it.
 */
export function openCalculator(id: string, answer: string): void {
  const tool = formFor(id);
  const entries = [...new URLSearchParams(id.split('?')[1])].map(([key, value]) => {
    const field = tool?.fields?.find((one) => one.key === key);
    const isOffered = field?.options?.some((one) => one.value === value) ?? true;
    const type = isOffered ? field?.type : undefined;
    const isFigure = type === 'number' || type === 'currency';
    return { key, value: isFigure ? Number(value) : value, isAsked: type !== undefined };
  });
  const asksForAll = entries.every(({ isAsked }) => isAsked);
  if (tool && id.includes('?')) {
    const link = `${answer}/${id}`;
    const state = useToolForms.getState();
    const { entered } = formIn(state, tool.id);
    const isBegun =
      asksForAll && entries.length > 0
        ? entries.every(({ key, value }) => entered[key] === value)
        : state.begunBy[tool.id] === link;
    const told = Object.fromEntries(entries.map(({ key, value }) => [key, value]));
    if (!isBegun) beginForm(tool.id, link, asksForAll ? told : undefined);
  }
  WorkspaceNavStore.getState().setActiveTab('tools');
}
