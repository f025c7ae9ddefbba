/*
 * Draws a calculator's form with its result below, and runs the calculation on submit. The form's
 * state lives in the useToolForms store under the tool's id: ToolForm writes what is entered,
 * runForm carries the run, and this card reads both back. After a run it brings the result into
 * view and records the use and the time taken.
 */
import { useRef } from 'react';
import { Button } from '#page/ui/actions/Button.tsx';
import { Notice } from '#page/ui/states/Notice.tsx';
import type { ToolDefinition, ToolField } from '#page/solutions/tool-records.ts';
import { useAdaptiveUIStore } from '../shared/learning/adaptive-store.ts';
import { formIn, runForm, useToolForms } from './forms.ts';
import { CalcResultView } from './result/CalcResultView.tsx';
import { runCalcTool } from './run/run-tool.ts';
import { useToolTexts } from './texts.ts';
import { emptyIn, inputOf, shownIn, type ToolRunInput } from './tool.ts';
import { ToolForm } from './ToolForm.tsx';

/** Remembers what was entered, and how long the tool took. */
function track(solutionId: string, toolId: string, entered: ToolRunInput, ms: number): void {
  const { trackToolUse, trackWorkflowTiming } = useAdaptiveUIStore.getState();
  // Numbers are turned into texts, so 12 is remembered as '12'.
  const texts = Object.entries(entered).map(([key, value]) => [key, `${value}`]);
  void trackToolUse(solutionId, toolId, Object.fromEntries(texts));
  void trackWorkflowTiming(solutionId, `tool:${toolId}`, ms, true);
}

export function CalcToolCard({ tool, solutionId }: { tool: ToolDefinition; solutionId: string }) {
  const { entered, ranWith, run, result } = useToolForms((state) => formIn(state, tool.id));
  // Compared field by field with what the last run used: 3 changed to 5 marks the result as
  // outdated, and changing it back to 3 clears the mark.
  const isOutdated =
    ranWith !== undefined &&
    tool.fields?.some((field) => shownIn(field, entered) !== shownIn(field, ranWith));
  // The service may have answered without them.
  const without = emptyIn(tool, ranWith ?? {}).map(({ label }) => label);
  const texts = useToolTexts();
  const isCurrent = useToolForms(({ current }) => current === tool.id);
  // Empty until a result is drawn, which is why the scroll waits for the next frame and tolerates
  // null.
  const outcome = useRef<HTMLDivElement>(null);

  // Works with the values of the render in which the form was submitted, so typing during the run
  // changes neither the input nor what is tracked.
  const start = async (by: string, fields: ToolField[]): Promise<void> => {
    const begun = performance.now();
    await runForm(tool.id, by, async () => ({
      result: await runCalcTool(tool, inputOf(fields, entered), solutionId),
    }));
    // Below a form at the window's lower edge the result would appear unseen.
    if (useToolForms.getState().current === tool.id)
      requestAnimationFrame(() => outcome.current?.scrollIntoView({ block: 'nearest' }));
    // Comes after the await, so that the time covers the whole run.
    track(solutionId, tool.id, entered, Math.round(performance.now() - begun));
  };

  return (
    <ToolForm
      tool={tool}
      onRun={(by, fields) => void start(by, fields)}
      buttons={
        <Button type="submit" look={isCurrent ? 'primary' : 'plain'} busy={run !== undefined} wide>
          {run ? texts.running : texts.run}
        </Button>
      }
    >
      {result && (
        <div ref={outcome} className="scroll-mb-4 space-y-3 border-t border-line pt-3">
          {result.success && isOutdated && <Notice tone="warn">{texts.outdated}</Notice>}
          {result.success && without.length > 0 && (
            <Notice tone="warn">{texts.without + without.join('、')}</Notice>
          )}
          {result.success ? (
            <CalcResultView data={result.data} tool={tool} source={result.source} />
          ) : (
            <Notice tone="bad">{result.error}</Notice>
          )}
        </div>
      )}
    </ToolForm>
  );
}
