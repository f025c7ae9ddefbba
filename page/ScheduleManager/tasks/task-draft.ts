/*
 * Defines the empty draft of a recurring task, checks its timing and turns it into a request. The
 * draft keeps the text as typed; trimming and splitting happen when it is read. Check and request
 * both read the month days through `daysIn`, so the numbers judged are the numbers sent.
 */
import { Cron } from 'croner';
import { readTypedNumber } from '#bridge/rules/typed-number.ts';
import type { NumberValue } from '#page/ui/fields/NumberField.tsx';
import type { AutoFillAction, ScheduleRequest } from '../client/records.ts';

export const EMPTY_TASK = {
  name: '',
  expertId: '',
  prompt: '',
  frequency: 'daily',
  hour: 9 as NumberValue,
  minute: 0 as NumberValue,
  weekdays: [] as number[],
  monthdays: '',
  cron: '',
  watchPath: '',
  fileTypes: '',
  writeType: 'write_text' as AutoFillAction['action_type'],
  writePath: '',
};
type TaskDraft = typeof EMPTY_TASK;

/** The service puts the result in its place. */
const RESULT = '__result_summary__';

/**
 * An emptied number field counts as 0, and fractions are cut off: 8.7 becomes 8.
 */
const whole = (value: NumberValue) => Math.trunc(value || 0);

// With a Chinese keyboard the comma is a full-width one.
const pieces = (text: string) =>
  text
    .split(/[,，、]/)
    .map((piece) => piece.trim())
    .filter(Boolean);

/**
 * Expects trimmed text, as outer spaces would add empty parts to the split. The count comes first
 * because croner also takes a leading field for seconds. It throws on an hour of 25 and finds no
 * next run for 30 February; both give false.
 */
function everRuns(expression: string): boolean {
  if (expression.split(/\s+/).length !== 5) return false;
  try {
    return new Cron(expression).nextRun() !== null;
  } catch {
    return false;
  }
}

/**
 * Text that is no number becomes 0, which `isMonthday` rejects, so it shows up as an error instead
 * of vanishing.
 */
const daysIn = (text: string) => pieces(text).map((piece) => readTypedNumber(piece, '号') ?? 0);
const isMonthday = (day: number) => Number.isInteger(day) && day >= 1 && day <= 31;

/** What would make a task that never runs, by field. */
export function timingErrors({ monthdays, frequency, cron }: TaskDraft) {
  // Blank month days pass, since `every` is true for an empty list.
  return {
    ...(!daysIn(monthdays).every(isMonthday) && { monthdays: '请填写 1 到 31，用逗号分隔' }),
    ...(frequency === 'custom' &&
      !everRuns(cron.trim()) && { cron: '请填写有效的五段 Cron 表达式' }),
  };
}

/**
 * Doesn't check the timing again, so call it with a draft that has passed `timingErrors`. Optional
 * keys are left out when blank, not sent empty.
 */
export function toScheduleRequest(agent: string, draft: TaskDraft): ScheduleRequest {
  const { name, prompt, frequency, weekdays, monthdays, fileTypes } = draft;
  const watchPath = draft.watchPath.trim();
  const writePath = draft.writePath.trim();
  return {
    agent_name: agent,
    expert_id: draft.expertId.trim(),
    name,
    prompt,
    frequency,
    preferred_hour: whole(draft.hour),
    preferred_minute: whole(draft.minute),
    ...(weekdays.length > 0 && { weekdays }),
    ...(monthdays.trim() && { monthdays: daysIn(monthdays) }),
    ...(frequency === 'custom' && { cron_expr: draft.cron.trim() }),
    ...(watchPath && { watch_path: watchPath }),
    ...(fileTypes.trim() && { watch_file_types: pieces(fileTypes) }),
    ...(writePath && {
      auto_fill_actions: [
        { action_type: draft.writeType, target_path: writePath, data: { [RESULT]: RESULT } },
      ],
    }),
  };
}
