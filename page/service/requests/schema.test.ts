/*
 * Feeds the schema builders wrong, partial and oddly wrapped answers and compares what comes back.
 * `task` combines many field kinds, `empty` is the result it must give for unusable input, and the
 * list tests reuse `task` to see which entries survive.
 */
import { expect, test } from 'vitest';
import {
  dictionary,
  flag,
  list,
  member,
  number,
  oneOf,
  optional,
  record,
  text,
  unwrapped,
  withDefault,
} from './schema.ts';

const task = record({
  id: text,
  hours: number,
  fee: optional(number),
  days: withDefault(number, 30),
  done: flag,
  state: oneOf(['open', 'closed'], 'open'),
  tags: list(text),
  owner: record({ name: text }),
});
/**
 * No `fee` here: `optional` gives undefined, `record` drops such members, and `toStrictEqual`
 * would notice a key left with undefined.
 */
const empty = {
  id: '',
  hours: 0,
  days: 30,
  done: false,
  state: 'open',
  tags: [],
  owner: { name: '' },
};

test('a wrong member costs only itself', () => {
  for (const wrong of [
    null,
    undefined,
    'x',
    7,
    [],
    { id: {}, hours: '', fee: null, days: 'x', tags: 'a', owner: [] },
  ])
    expect(task(wrong)).toStrictEqual(empty);
  // A real 0 counts as present, so `fee` stays and `days` doesn't fall back to 30; `extra` isn't
  // in the shape and is dropped.
  expect(
    task({
      id: 7,
      hours: '1.5',
      fee: 0,
      days: 0,
      done: 1,
      state: 'closed',
      tags: ['a', null, {}],
      extra: 1,
    }),
  ).toStrictEqual({
    ...empty,
    id: '7',
    hours: 1.5,
    fee: 0,
    days: 0,
    done: true,
    state: 'closed',
    tags: ['a'],
  });
});

test.each([
  [[{ id: 'a' }, null, 3], ['a']],
  [{ tasks: [{ id: 'a' }], items: [{ id: 'b' }] }, ['a']],
  [{ tasks: null, items: [{ id: 'b' }] }, ['b']],
  [{ data: { tasks: [{ id: 'c' }] } }, ['c']],
  [{ other: [{ id: 'd' }] }, []],
  [null, []],
])('a list is found in %j', (answer, ids) => {
  expect(list(task, 'tasks', 'items', 'data.tasks')(answer).map(({ id }) => id)).toEqual(ids);
});

test('envelopes, alternative names and open records', () => {
  // Neither '' nor {} matches `text`, so `member` goes on to `content`.
  const answer = unwrapped(member(text, 'answer', 'text', 'content'));
  expect(
    [{ answer: '', text: {}, content: '丙' }, { data: { text: '乙' } }, {}].map((value) =>
      answer(value),
    ),
  ).toEqual(['丙', '乙', '']);
  const named = record({ id: text }, { title: member(text, 'title', 'owner.name') });
  expect(list(named)([{ id: 1, owner: { name: '甲' } }, '乙'])).toEqual([{ id: '1', title: '甲' }]);
  expect(dictionary(number)({ won: '2', lost: null, open: 0 })).toEqual({ won: 2, open: 0 });
});
