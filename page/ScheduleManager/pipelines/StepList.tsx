import { GripVertical, X } from 'lucide-react';
import { useState } from 'react';
import { Button } from '#page/ui/actions/Button.tsx';
import { IconButton } from '#page/ui/actions/IconButton.tsx';
import { cx } from '#page/ui/look/cx.ts';
import { Checkbox } from '#page/ui/fields/Checkbox.tsx';
import { SelectField } from '#page/ui/fields/SelectField.tsx';
import { TextField } from '#page/ui/fields/TextField.tsx';
import { lookUp } from '#page/ui/format/index.ts';
import {
  expertOf,
  expertOptions,
  failurePolicies,
  withNewStep,
  withStepMoved,
  type PipelineStepDraft,
} from './draft.ts';

const ARROWS = { ArrowUp: -1, ArrowDown: 1 };

interface StepFieldsProps {
  /** "第 2 步", for screen readers. */
  name: string;
  step: PipelineStepDraft;
  onChange: (step: PipelineStepDraft) => void;
}

function StepFields({ name, step, onChange }: StepFieldsProps) {
  const chooseExpert = (value: string) => {
    const [agent_name = '', expert_id = ''] = value.split('/');
    onChange({ ...step, agent_name, expert_id });
  };
  return (
    <div className="min-w-0 flex-1 space-y-2">
      <SelectField
        labelHidden
        label={`${name}的专家`}
        options={expertOptions}
        value={expertOf(step)}
        onChange={chooseExpert}
      />
      <TextField
        labelHidden
        label={`${name}的提示词`}
        placeholder="该步骤的提示词"
        value={step.prompt}
        onChange={(prompt) => onChange({ ...step, prompt })}
      />
      <div className="grid grid-cols-2 items-center gap-3">
        <SelectField
          labelHidden
          label={`${name}失败时`}
          options={failurePolicies}
          value={step.failure_policy}
          onChange={(failure_policy) => onChange({ ...step, failure_policy })}
        />
        <Checkbox
          checked={step.inject_prev_result}
          onChange={(inject_prev_result) => onChange({ ...step, inject_prev_result })}
        >
          接收上一步结果
        </Checkbox>
      </div>
    </div>
  );
}

interface StepListProps {
  value: PipelineStepDraft[];
  onChange: (steps: PipelineStepDraft[]) => void;
}

/** The steps of a draft. Each is moved by its handle: dragged, or with the arrow keys. */
export function StepList({ value: steps, onChange }: StepListProps) {
  const [dragged, setDragged] = useState<number>();
  const [announcement, announce] = useState('');

  function move(from: number, to: number): void {
    if (from === to || !steps[to]) return;
    onChange(withStepMoved(steps, from, to));
    announce(`已从第 ${from + 1} 步移到第 ${to + 1} 步`);
  }

  return (
    <fieldset className="min-w-0">
      <legend className="mb-1 text-caption text-muted">步骤（拖拽排序）</legend>
      <ol className="-mx-2">
        {steps.map((step, index) => (
          <li
            key={step.key}
            onDragOver={(event) => dragged !== undefined && event.preventDefault()}
            onDrop={(event) => {
              if (dragged === undefined) return;
              event.preventDefault();
              move(dragged, index);
              setDragged(undefined);
            }}
            className={cx(
              'flex items-start gap-1 border-t border-line py-3 first:border-0 first:pt-1',
              dragged === index && 'rounded-control opacity-45 outline-1 outline-accent',
            )}
          >
            <IconButton
              draggable
              icon={GripVertical}
              label={`移动第 ${index + 1} 步`}
              tip="拖拽，或按 ↑ ↓ 键排序"
              onDragStart={({ dataTransfer, currentTarget }) => {
                dataTransfer.effectAllowed = 'move';
                dataTransfer.setDragImage(currentTarget.closest('li') ?? currentTarget, 16, 24);
                setDragged(index);
              }}
              onDragEnd={() => setDragged(undefined)}
              onKeyDown={(event) => {
                const by = lookUp(ARROWS, event.key);
                if (!by) return;
                event.preventDefault();
                move(index, index + by);
              }}
            />
            <StepFields
              name={`第 ${index + 1} 步`}
              step={step}
              onChange={(changed) => onChange(steps.with(index, changed))}
            />
            <IconButton
              icon={X}
              label={`移除第 ${index + 1} 步`}
              onClick={() => onChange(steps.toSpliced(index, 1))}
            />
          </li>
        ))}
      </ol>
      <Button wide repeats onClick={() => onChange(withNewStep(steps))}>
        + 添加步骤
      </Button>
      <p role="status" className="sr-only">
        {announcement}
      </p>
    </fieldset>
  );
}
