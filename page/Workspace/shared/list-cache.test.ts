/*
 * Checks the local copies of the document and task lists against a service that agrees, refuses or
 * can't be reached. A row may leave the copy only once the service has deleted it, and an
 * unreadable copy must not throw. Both lists start with the same two rows.
 */
import { beforeEach, expect, test } from 'vitest';
import { noConnection, refusal, stubService } from '#page/testing/stub-service.ts';
import {
  deleteAccountDocument,
  readCachedDocuments,
} from '../practice/documents/account-documents.ts';
import {
  deleteAccountTask,
  readCachedTasks,
  updateAccountTask,
} from '../practice/tasks/account-tasks.ts';

beforeEach(() => {
  localStorage.clear();
  for (const kind of ['docs', 'tasks'])
    localStorage.setItem(`kiv_${kind}_law-firm`, JSON.stringify([{ id: 'a/b' }, { id: 'c' }]));
});

test.each([
  { service: 'deletes it', answer: () => new Response(null, { status: 204 }), gone: true },
  { service: 'refuses', answer: refusal(500), gone: false },
  { service: 'is out of reach', answer: noConnection, gone: false },
])('what is deleted leaves the list when the service $service', async ({ answer, gone }) => {
  const sent = stubService({ 'DELETE *': answer });
  expect(await deleteAccountDocument('law-firm', 'a/b')).toBe(gone);
  expect(await deleteAccountTask('law-firm', 'a/b')).toBe(gone);
  // The slash in the id `a/b` has to arrive as %2F; left as it is, it would split the id into two
  // path segments.
  expect(sent.map(({ path }) => path)).toEqual([
    '/api/v1/account/documents/a%2Fb',
    '/api/v1/account/tasks/a%2Fb',
  ]);
  const left = gone ? ['c'] : ['a/b', 'c'];
  expect(readCachedDocuments('law-firm').map(({ id }) => id)).toEqual(left);
  expect(readCachedTasks('law-firm').map(({ id }) => id)).toEqual(left);
});

test('a change that did not reach the service is no change', async () => {
  stubService({ '*': noConnection });
  expect(await updateAccountTask('c', { status: 'done' })).toBe(false);
});

test('a damaged list reads as empty', () => {
  localStorage.setItem('kiv_tasks_law-firm', '[{"id":');
  expect(readCachedTasks('law-firm')).toEqual([]);
  // Nothing was ever stored for this solution, which reads like the damaged text: an empty list.
  expect(readCachedTasks('smb-operations')).toEqual([]);
});
