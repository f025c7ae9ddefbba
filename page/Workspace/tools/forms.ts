import { create } from 'zustand';
import { onFreshStart } from '#page/session/fresh-start.ts';
import { outliveReload } from '#page/session/outlive-reload.ts';
import { useSolutionStore } from '#page/session/solution-store.ts';
import { nameUnsent } from '#page/session/unsent.ts';
import type { ToolExportResult } from './export/download.ts';
import type { ToolRunResult } from './run/run-tool.ts';
import type { ToolRunInput } from './tool.ts';

interface ToolForm {
  /** Fields that nobody touched are missing. */
  entered: ToolRunInput;
  /** Keys of the fields that the last run asked for in vain. */
  missing: string[];
  /** The run under way, by the value of the button that started it. */
  run?: { by: string };
  result?: ToolRunResult;
  /** What had been entered when the last run that succeeded began. */
  ranWith?: ToolRunInput;
  saved?: ToolExportResult;
}

interface ToolForms {
  /** By tool id. They outlive the panel, so that nothing typed is lost when the tab changes. */
  forms: Record<string, ToolForm>;
  /** The form that is being filled in. */
  current: string | null;
  /** By tool id: the link in an answer that the form last began anew with. */
  begunBy: Record<string, string>;
}

const untouched: ToolForm = { entered: {}, missing: [] };
const nothing: ToolForms = { forms: {}, current: null, begunBy: {} };

export const useToolForms = create<ToolForms>()(() => nothing);

onFreshStart(() => useToolForms.setState(nothing));
// Some solutions share tools, but not what is entered in them.
const here = () => `tools/${useSolutionStore.getState().solutionId}`;
outliveReload(here, useToolForms, ({ forms, current, begunBy }) => ({
  forms: Object.fromEntries(
    Object.entries(forms).map(([id, { entered, ranWith }]) => [
      id,
      { entered, missing: [], ranWith },
    ]),
  ),
  current,
  begunBy,
}));

/** A shorter one is quickly typed again. */
const LONG_TEXT = 100;
nameUnsent(() =>
  Object.values(useToolForms.getState().forms).some(({ entered, ranWith }) =>
    Object.entries(entered).some(
      ([key, value]) => `${value}`.trim().length >= LONG_TEXT && value !== ranWith?.[key],
    ),
  )
    ? ['计算工具中未使用的文字']
    : [],
);

export const formIn = ({ forms }: ToolForms, toolId: string): ToolForm =>
  forms[toolId] ?? untouched;

export const changeForm = (toolId: string, change: Partial<ToolForm>): void =>
  useToolForms.setState((state) => ({
    forms: { ...state.forms, [toolId]: { ...formIn(state, toolId), ...change } },
    current: toolId,
  }));

export function enter(toolId: string, key: string, value: string | number): void {
  const { entered, missing } = formIn(useToolForms.getState(), toolId);
  changeForm(toolId, {
    entered: { ...entered, [key]: value },
    missing: missing.filter((other) => other !== key),
  });
}

/** Leaves nothing of what was entered and calculated before: it may be another client's. */
export const beginForm = (toolId: string, link: string, entered?: ToolRunInput): void =>
  useToolForms.setState(({ forms: { [toolId]: _former, ...others }, begunBy }) => ({
    forms: entered ? { ...others, [toolId]: { ...untouched, entered } } : others,
    current: toolId,
    begunBy: { ...begunBy, [toolId]: link },
  }));

/** Shows the form as busy until the work is done. What another user or solution started with is left alone. */
export async function runForm(
  toolId: string,
  by: string,
  work: () => Promise<Pick<ToolForm, 'result' | 'saved'>>,
): Promise<void> {
  const run = { by };
  const { entered } = formIn(useToolForms.getState(), toolId);
  changeForm(toolId, { run, result: undefined, saved: undefined });
  const outcome = await work();
  const state = useToolForms.getState();
  const form = formIn(state, toolId);
  if (form.run !== run) return;
  // A failed run has used nothing.
  const used = (outcome.result ?? outcome.saved)?.success && { ranWith: entered };
  // Another form may be in use by now; it stays the current one.
  useToolForms.setState({
    forms: { ...state.forms, [toolId]: { ...form, ...outcome, ...used, run: undefined } },
  });
}
