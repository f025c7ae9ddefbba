/*
 * Renders the form for a new recurring task. The caller owns the typed values: each input is bound
 * through `field(key)`, which supplies its value and change handler. The draft's timing check and
 * the required texts together decide whether submitting is enabled. Submitting and closing just
 * call back to the owner, so no request is built or sent here.
 */
import { X } from 'lucide-react';
import { expertChoices } from '#page/solutions/lookups/agent-names.ts';
import { Chip } from '#page/ui/actions/Chips.tsx';
import { IconButton } from '#page/ui/actions/IconButton.tsx';
import { Form } from '#page/ui/fields/Form.tsx';
import { NumberField } from '#page/ui/fields/NumberField.tsx';
import { OpenSelectField } from '#page/ui/fields/OpenSelectField.tsx';
import { SelectField } from '#page/ui/fields/SelectField.tsx';
import { TextArea } from '#page/ui/fields/TextArea.tsx';
import { TextField } from '#page/ui/fields/TextField.tsx';
import { Card } from '#page/ui/layout/Card.tsx';
import { Disclosure } from '#page/ui/layout/Disclosure.tsx';
import { Section } from '#page/ui/layout/Section.tsx';
import { timingErrors } from './task-draft.ts';
import { frequencyOptions, weekdayNames } from './timing.ts';
import type { TasksView } from './use-tasks-view.ts';

/**
 * The chosen value goes into the request unchanged as `action_type`, so the values must stay
 * within what that record type allows. `write_text` is also where an empty draft starts. The
 * choice has an effect only when an output path is filled in too.
 */
const WRITE_TYPES = [
  { value: 'write_text', label: '文本' },
  { value: 'write_csv', label: 'CSV' },
  { value: 'write_excel', label: 'Excel' },
  { value: 'fill_template', label: '模板填充' },
] as const;

/**
 * Picks days by their index in `weekdayNames`, so 0 is Monday here, unlike the day field of a cron
 * expression, where 0 is Sunday. It holds no state: each press hands the owner a new array. An
 * empty one means no choice, and the request then leaves the weekdays out.
 */
function Weekdays({ value, onChange }: { value: number[]; onChange: (days: number[]) => void }) {
  // Adding a day sorts the list, so the days stay in week order whatever the order of the presses:
  // with [0, 4], pressing day 2 gives [0, 2, 4], and pressing 4 then gives [0, 2].
  const toggle = (day: number) =>
    onChange(
      value.includes(day)
        ? value.filter((other) => other !== day)
        : [...value, day].toSorted((a, b) => a - b),
    );
  return (
    <fieldset>
      <legend className="mb-1 text-caption text-muted">
        指定周几执行（可选，覆盖频率默认规则）
      </legend>
      <div className="flex gap-1.5">
        {weekdayNames.map((name, day) => (
          <Chip key={name} pressed={value.includes(day)} onClick={() => toggle(day)}>
            {name}
          </Chip>
        ))}
      </div>
    </fieldset>
  );
}

/**
 * Needs just `field`, since no value is looked at here. Whether a path or a list of file types is
 * blank is settled when the request is built, which leaves the blank ones out.
 */
function LocalFiles({ field }: Pick<TasksView['form'], 'field'>) {
  return (
    <div className="-mx-3">
      <Disclosure title="Computer Use 本地文件集成（可选）">
        <div className="space-y-3">
          <TextField
            mono
            label="监控本地文件/目录路径"
            placeholder="如 C:\Reports\monthly.xlsx"
            note="执行前自动读取并注入文件内容到 AI 提示词"
            {...field('watchPath')}
          />
          <TextField
            label="文件类型过滤（可选）"
            placeholder="如 xlsx,csv,pdf（逗号分隔，留空=全部）"
            {...field('fileTypes')}
          />
          <div className="grid grid-cols-[7rem_1fr] gap-3">
            <SelectField label="输出方式" options={WRITE_TYPES} {...field('writeType')} />
            <TextField
              mono
              label="自动填报输出路径（可选）"
              placeholder="如 C:\Output\report.md"
              note="执行后自动将 AI 结果写入本地文件"
              {...field('writePath')}
            />
          </div>
        </div>
      </Disclosure>
    </div>
  );
}

interface TaskFormProps {
  /** Whose experts do the task. */
  agent: string;
  form: TasksView['form'];
  busy: boolean;
  onSubmit: () => void;
  onClose: () => void;
}

export function TaskForm({ agent, form, busy, onSubmit, onClose }: TaskFormProps) {
  const { values, field } = form;
  // Worked out from the values on each render, so the messages and the button can't disagree. It
  // holds a key only for a field that is wrong, which is why `ready` can count the keys.
  const errors = timingErrors(values);
  // Gives undefined for a field without an error, and spreading that adds no prop. Where it is
  // used it follows the `field(...)` spread, so its `error` takes precedence.
  const errorOf = (key: keyof typeof errors) => errors[key] && { error: errors[key] };
  // The expert ID is trimmed, as it is for the request, so spaces alone don't count. A blank cron
  // under `custom` blocks submitting through `errors`, although its message stays hidden until
  // something is typed.
  const ready =
    values.name && values.expertId.trim() && values.prompt && Object.keys(errors).length === 0;
  return (
    <Card>
      <Section
        title="创建定时任务"
        aside={<IconButton size="small" icon={X} label="关闭" onClick={onClose} />}
      >
        <Form action="创建定时任务" disabled={!ready} busy={busy} onSubmit={onSubmit}>
          <TextField label="名称" required autoFocus placeholder="任务名称" {...field('name')} />
          <OpenSelectField
            label="专家"
            required
            options={[{ value: '', label: '— 选择专家 —' }, ...expertChoices(agent)]}
            other="其他专家（填写 Expert ID）"
            placeholder="Expert ID（如 tax_consultant）"
            {...field('expertId')}
          />
          <TextArea label="提示词" required placeholder="AI 任务提示词" {...field('prompt')} />
          <div className="grid grid-cols-[1fr_6rem_6rem] gap-3">
            <SelectField label="调度频率" options={frequencyOptions} {...field('frequency')} />
            <NumberField label="时" whole min={0} max={23} {...field('hour')} />
            <NumberField label="分" whole min={0} max={59} {...field('minute')} />
          </div>
          <Weekdays {...field('weekdays')} />
          <TextField
            label="指定每月几号执行（可选，逗号分隔，如 1,15）"
            placeholder="如：1,15 表示每月 1 号和 15 号"
            {...field('monthdays')}
            {...errorOf('monthdays')}
          />
          {values.frequency === 'custom' && (
            <div>
              <TextField
                mono
                required
                label="Cron 表达式（分 时 日 月 周）"
                placeholder="0 9 * * 1,3,5"
                {...field('cron')}
                {...(values.cron.trim() && errorOf('cron'))}
              />
              {/* Not the field's note: that gives way to an error, just when it is needed. */}
              <p className="mt-1 text-caption text-faint">
                格式：分(0-59) 时(0-23) 日(1-31) 月(1-12) 周(0=周日,1=周一..6=周六)
              </p>
            </div>
          )}
          <LocalFiles field={field} />
        </Form>
      </Section>
    </Card>
  );
}
