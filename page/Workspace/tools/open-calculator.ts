import { useSolutionStore } from '#page/session/solution-store.ts';
import { WorkspaceNavStore } from '../shared/navigation/nav-store.ts';
import { enter } from './forms.ts';

/** Shows the forms; `calc_iit?salary=8000` fills in the one for that calculator, if it asks for all that is told. */
export function openCalculator(id: string): void {
  const [name, told] = id.split('?');
  const { tools = [] } = useSolutionStore.getState().currentSolution() ?? {};
  const tool = tools.find(({ localScript }) => localScript === name);
  const entries = [...new URLSearchParams(told)].map(([key, value]) => {
    const field = tool?.fields?.find((one) => one.key === key);
    const isOffered = field?.options?.some((one) => one.value === value) ?? true;
    return { key, value, type: isOffered ? field?.type : undefined };
  });
  if (tool && entries.every(({ type }) => type))
    for (const { key, value, type } of entries)
      enter(tool.id, key, type === 'number' || type === 'currency' ? Number(value) : value);
  WorkspaceNavStore.getState().setActiveTab('tools');
}
