/*
 * Shows what is about to run, takes the user's request and starts it. Each keystroke goes to the
 * runner store and returns as inputText, so the field, the checks and the start work from the same
 * text. Where the last run finished part of this choice for this text, it offers to go on beside a
 * fresh start. Both ways first ask before they stop a run that is still going.
 */
import { Play } from 'lucide-react';
import { resolveOrchestrationProfile } from '#page/solutions/lookups/profile.ts';
import { hasTab } from '#page/solutions/lookups/tabs.ts';
import type { SolutionDefinition } from '#page/solutions/records.ts';
import { Button } from '#page/ui/actions/Button.tsx';
import { Facts, LabelValueTile } from '#page/ui/data/Facts.tsx';
import { TextArea } from '#page/ui/fields/TextArea.tsx';
import { askToConfirm } from '#page/ui/overlays/ask-to-confirm.tsx';
import { Notice } from '#page/ui/states/Notice.tsx';
import { ChoiceHeader } from '../pieces/ChoiceHeader.tsx';
import { OrchestrationObservability } from '../pieces/OrchestrationObservability.tsx';
import { stoppedForPerson } from '../../runs/records.ts';
import { startRun } from '../../runs/start-run.ts';
import type { Choice, RunState } from '../../runs/state.ts';
import { statusOfRun } from '../../runs/status.ts';
import { changeRunner, finishedSteps, setText } from '../../runs/store.ts';
import { placeholderOf } from './placeholders.ts';
import { WorkflowPlan } from './WorkflowPlan.tsx';

/**
 * The inputText is what the field shows, a text offered for the selected stock included, and it is
 * sent even if the user typed nothing.
 */
interface RunInputProps {
  solution: SolutionDefinition;
  choice: Choice;
  inputText: string;
  lastRun: RunState | undefined;
  onBack: () => void;
}

/** A solution has one run at a time. */
async function mayReplace(run: RunState | undefined): Promise<boolean> {
  // Only a run that is still going needs the question; with none, or one that has ended, the start
  // goes ahead.
  if (run?.view !== 'running') return true;
  return askToConfirm({
    title: '停止正在执行的流程？',
    text: `「${statusOfRun(run).name}」还在执行。启动新的流程会停止它，已完成的步骤会留在对话历史中。`,
    action: '停止并启动',
    danger: true,
  });
}

/** What is about to run, and the field for the user's request. */
export function RunInput({ solution, choice, inputText, lastRun, onBack }: RunInputProps) {
  // One of the two is set, which is why the scenario can be read without a check where there is no
  // workflow.
  const { workflow, scenario } = choice;
  const profile = resolveOrchestrationProfile(solution);
  // Only a research house begins with a company or its share; others with a client's matter.
  const isResearch = hasTab(solution, 'torva-export');
  // Spaces alone count as no text. A scenario can start without one.
  const lacksText = Boolean(workflow) && !inputText.trim();
  // Depends on the text as well: another request hides the offer to continue, and typing the old
  // one again brings it back. With 1 of 2 steps finished, the buttons read '启动流程 — 2 步' and '继续执行
  // — 剩 1 步'.
  const finished = finishedSteps(lastRun, choice, inputText);
  const showLastRun = () => changeRunner(solution.id, { view: 'run' });

  // Given the last run, the new one goes on from its finished steps; given nothing, it begins
  // anew. If the user declines to stop the current run, nothing is started and the text stays.
  async function start(continued?: RunState): Promise<void> {
    if (await mayReplace(lastRun)) startRun(solution, choice, inputText, continued);
  }
  return (
    <>
      <ChoiceHeader
        choice={choice}
        note={workflow?.description}
        back={{ label: '← 返回', onClick: onBack }}
      />
      <OrchestrationObservability solution={solution} choice={choice} profile={profile} />
      {workflow ? (
        <WorkflowPlan workflow={workflow} profile={profile} />
      ) : (
        <Facts>
          <LabelValueTile label="期望输出" value={scenario.expectedOutcome} wide="all" />
        </Facts>
      )}
      <div className="space-y-3">
        <TextArea
          label={workflow ? '请填写分析对象或业务背景，点击启动即可运行' : '补充说明（可选）'}
          rows={5}
          autoFocus
          placeholder={placeholderOf(choice, isResearch)}
          value={inputText}
          onChange={(text) => setText(solution.id, choice, text)}
        />
        {lacksText && (
          <Notice tone="warn">
            {isResearch
              ? '请在上方输入分析对象（行业 / 公司名 / 股票代码），再点击启动'
              : '请先在上方填写分析对象或业务背景，再点击启动'}
          </Notice>
        )}
        {workflow && finished && (
          <Notice
            tone="info"
            action={
              <Button size="small" onClick={showLastRun}>
                查看结果
              </Button>
            }
          >
            {lastRun?.steps.some(stoppedForPerson)
              ? '上次执行停在需人工确认的步骤，确认后可以继续执行其余步骤。'
              : `上次执行完成了 ${finished.length}/${workflow.steps.length} 步，可以接着执行其余步骤。`}
          </Notice>
        )}
        <div className="flex w-fit gap-2" title={lacksText ? '请先在上方输入分析对象' : undefined}>
          <Button
            look={finished ? 'plain' : 'primary'}
            icon={Play}
            disabled={lacksText}
            onClick={() => void start()}
          >
            {workflow ? `启动流程 — ${workflow.steps.length} 步` : '开始'}
          </Button>
          {workflow && finished && (
            <Button look="primary" icon={Play} onClick={() => void start(lastRun)}>
              继续执行 — 剩 {workflow.steps.length - finished.length} 步
            </Button>
          )}
        </div>
      </div>
    </>
  );
}
