import { Play } from 'lucide-react';
import { resolveOrchestrationProfile } from '#page/solutions/lookups/profile.ts';
import type { SolutionDefinition } from '#page/solutions/records.ts';
import { Button } from '#page/ui/actions/Button.tsx';
import { Facts, LabelValueTile } from '#page/ui/data/Facts.tsx';
import { TextArea } from '#page/ui/fields/TextArea.tsx';
import { Notice } from '#page/ui/states/Notice.tsx';
import { ChoiceHeader } from '../pieces/ChoiceHeader.tsx';
import { OrchestrationObservability } from '../pieces/OrchestrationObservability.tsx';
import type { Choice } from '../../runs/state.ts';
import { placeholderOf } from './placeholders.ts';
import { WorkflowPlan } from './WorkflowPlan.tsx';

interface RunInputProps {
  solution: SolutionDefinition;
  choice: Choice;
  inputText: string;
  onInput: (text: string) => void;
  onStart: () => void;
  onBack: () => void;
}

/** What is about to run, and the field for the user's request. */
export function RunInput({ solution, choice, inputText, onInput, onStart, onBack }: RunInputProps) {
  const { workflow, scenario } = choice;
  const profile = resolveOrchestrationProfile(solution);
  const lacksText = Boolean(workflow) && !inputText.trim();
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
          placeholder={placeholderOf(choice)}
          value={inputText}
          onChange={onInput}
        />
        {lacksText && (
          <Notice tone="warn">请在上方输入分析对象（行业 / 公司名 / 股票代码），再点击启动</Notice>
        )}
        <div className="w-fit" title={lacksText ? '请先在上方输入分析对象' : undefined}>
          <Button look="primary" icon={Play} disabled={lacksText} onClick={onStart}>
            {workflow ? `启动流程 — ${workflow.steps.length} 步` : '开始'}
          </Button>
        </div>
      </div>
    </>
  );
}
