/*
 * Pins down how a schedule reads in words, which typed timings count as wrong, and what the create
 * request contains. The table rows give only the fields that matter, and the rest comes from a
 * default record or from `EMPTY_TASK`.
 */
import { expect, test } from 'vitest';
import { workflowSchedule } from '../client/records.ts';
import { EMPTY_TASK, timingErrors, toScheduleRequest } from './task-draft.ts';
import { describeSchedule } from './timing.ts';

// The fourth row settles the precedence: a cron expression counts only under `custom`, and
// weekdays win over month days. An unknown frequency is shown as it stands.
test.each([
  [{ frequency: 'biweekly', preferred_hour: 8, preferred_minute: 5 }, '每半月 08:05'],
  [{ frequency: 'custom' }, '自定义 Cron 09:00'],
  [{ frequency: 'custom', cron_expr: '0 9 * * 1', weekdays: [0] }, 'Cron: 0 9 * * 1'],
  [
    { frequency: 'daily', cron_expr: '0 9 * * 1', weekdays: [0, 6], monthdays: [1] },
    '周一/周日 09:00',
  ],
  [{ frequency: 'yearly' }, 'yearly 09:00'],
])('%j reads %s', (task, text) => {
  // The hour stands before the spread, so a row can replace it, as the first one does with 8.
  expect(describeSchedule(workflowSchedule({ preferred_hour: 9, ...task }))).toBe(text);
});

// The first row shows that a cron text is ignored unless the frequency is `custom`. The last three
// fail for different reasons: six parts, an hour out of range, and a date that never comes.
test.each([
  [{ cron: 'unused' }, []],
  [{ monthdays: '1，15、31号' }, []],
  [{ monthdays: '1, 32' }, ['monthdays']],
  [{ monthdays: '月底' }, ['monthdays']],
  [{ frequency: 'custom', cron: ' 0 9 * * 1,3,5 ' }, []],
  [{ frequency: 'custom', cron: '' }, ['cron']],
  [{ frequency: 'custom', cron: '0 0 9 * * *' }, ['cron']],
  [{ frequency: 'custom', cron: '0 25 * * *' }, ['cron']],
  [{ frequency: 'custom', cron: '0 9 30 2 *' }, ['cron']],
])('in %j the wrong fields are %j', (typed, wrong) => {
  expect(Object.keys(timingErrors({ ...EMPTY_TASK, ...typed }))).toEqual(wrong);
});

test('the request holds what was filled in, and nothing else', () => {
  // The frequency stays `daily`, so the cron text must not reach the request. The blank watch path
  // drops out too, and the emptied minute becomes 0.
  const typed = {
    hour: 8.7,
    minute: '' as const,
    monthdays: '1， 15,',
    cron: '0 9 * * 1',
    watchPath: ' ',
    fileTypes: 'xlsx, ,csv',
    writePath: ' C:\\Output\\a.md ',
  };
  expect(toScheduleRequest('legal', { ...EMPTY_TASK, name: ' 月结', ...typed })).toEqual({
    agent_name: 'legal',
    expert_id: '',
    name: ' 月结',
    prompt: '',
    frequency: 'daily',
    preferred_hour: 8,
    preferred_minute: 0,
    monthdays: [1, 15],
    watch_file_types: ['xlsx', 'csv'],
    auto_fill_actions: [
      {
        action_type: 'write_text',
        target_path: 'C:\\Output\\a.md',
        data: { __result_summary__: '__result_summary__' },
      },
    ],
  });
});
