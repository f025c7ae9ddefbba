/*
 * Draws one workflow as a row with a start button and a toggle that reveals its steps. It keeps no
 * state: the parent decides whether it is expanded and what both buttons do. The steps are a
 * preview, so each is marked as still to do.
 */
import { ChevronDown, ChevronUp, Play } from 'lucide-react';
import type { WorkflowDefinition } from '#page/solutions/records.ts';
import { Button } from '#page/ui/actions/Button.tsx';
import { IconButton } from '#page/ui/actions/IconButton.tsx';
import { Emoji } from '#page/ui/data/Emoji.tsx';
import { Steps } from '#page/ui/data/Steps.tsx';

const simplified = {
  start: '开始',
  show: '查看步骤',
  hide: '收起步骤',
  steps: '个步骤',
  sequential: '按顺序执行',
  parallel: '并行执行',
};

/**
 * Typed after the simplified texts, so a key added there must be added here too or the code fails
 * to type-check.
 */
const traditional: typeof simplified = {
  start: '開始',
  show: '查看步驟',
  hide: '收起步驟',
  steps: '個步驟',
  sequential: '按順序執行',
  parallel: '並行執行',
};

interface WorkflowStepsCardProps {
  workflow: WorkflowDefinition;
  /**
   * Owned by the parent, which lets it keep a single card open in the list.
   */
  expanded: boolean;
  onToggle: () => void;
  onStart: () => void;
  locale?: 'hk';
}

export function WorkflowStepsCard({ workflow, expanded, ...props }: WorkflowStepsCardProps) {
  // A workflow that names no mode is described as sequential.
  const { icon, name, deliverable, mode = 'sequential', steps } = workflow;
  // The presence of a locale picks the texts; its value is not compared.
  const texts = props.locale ? traditional : simplified;
  // With three steps and mode `parallel`, the opened card reads "3 个步骤 · 并行执行". Step ids are their
  // positions, which is enough for a list that is shown in its given order. The deliverable is the
  // caption under the name and, once the card is open, also the closing line if there is one.
  return (
    <article aria-label={name} className="space-y-3 px-3 py-2.5">
      <div className="flex items-start gap-3">
        {icon && <Emoji>{icon}</Emoji>}
        <div className="min-w-0 flex-1">
          <h3 className="font-strong">{name}</h3>
          <p className="text-caption text-muted">{deliverable}</p>
        </div>
        <div className="flex gap-1">
          <Button icon={Play} onClick={props.onStart}>
            {texts.start}
          </Button>
          <IconButton
            icon={expanded ? ChevronUp : ChevronDown}
            label={expanded ? texts.hide : texts.show}
            aria-expanded={expanded}
            onClick={props.onToggle}
          />
        </div>
      </div>
      {expanded && (
        <div className="space-y-3 pl-7">
          <p className="text-caption text-faint">
            {steps.length} {texts.steps} ·{' '}
            {mode === 'sequential' ? texts.sequential : texts.parallel}
          </p>
          <Steps
            label={name}
            steps={steps.map(({ label, goal, profitImpact }, index) => ({
              id: `${index}`,
              name: label,
              state: 'todo',
              detail: (
                <>
                  <p>{goal}</p>
                  {profitImpact && (
                    <p className="mt-0.5 text-good">
                      <Emoji>💰</Emoji> {profitImpact.amount}
                    </p>
                  )}
                </>
              ),
            }))}
          />
          {deliverable && (
            <p className="border-t border-line pt-2.5 text-caption text-muted">
              <Emoji>✅</Emoji> 交付物: {deliverable}
            </p>
          )}
        </div>
      )}
    </article>
  );
}
