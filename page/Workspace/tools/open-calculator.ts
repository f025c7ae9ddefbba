import { useSolutionStore } from '#page/session/solution-store.ts';
import { WorkspaceNavStore } from '../shared/navigation/nav-store.ts';
import { enter } from './forms.ts';

/** Shows the forms; `calc_iit?salary=8000` fills in the one for that calculator, if it asks for all that is told. */
export function openCalculator(id: string): void {
  const [name, told] = id.split('?');
  const entries = [...new URLSearchParams(told)];
  const { tools = [] } = useSolutionStore.getState().currentSolution() ?? {};
  const tool = tools.find(({ localScript }) => localScript === name);
  const fields = entries.map(([key, value]) =>
    tool?.fields?.find(
      (field) => field.key === key && (field.options?.some((one) => one.value === value) ?? true),
    ),
  );
  for (const [at, [key, value]] of entries.entries()) {
    if (!tool || fields.includes(undefined)) break;
    enter(tool.id, key, fields[at]?.type === 'select' ? value : Number(value));
  }
  WorkspaceNavStore.getState().setActiveTab('tools');
}
