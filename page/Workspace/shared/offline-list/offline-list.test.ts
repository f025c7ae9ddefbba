/*
 * Checks the task list that outlives a lost connection: entries are stored on this computer, sent
 * later, and neither lost nor doubled on the way. The tests go through the calls of the tasks
 * panel and look at two ends, the list stored behind the bridge and the requests recorded by the
 * stubbed service. Calling `stubService` again changes how the service behaves from then on, and
 * `startFresh` stands for a restart, which only the stored list survives. Some tests edit the
 * stored text directly to set up what a backup, a crash or an earlier version leaves behind.
 */
import '#bridge/page-global.ts';
import { beforeEach, expect, test, vi } from 'vitest';
import { startFresh } from '#page/session/fresh-start.ts';
import { API_BASE } from '#page/service/address.ts';
import { useAuthStore } from '#page/service/sign-in/auth-store.ts';
import { requestOk } from '#page/service/requests/request.ts';
import { currentAccount } from '#page/service/sign-in/account.ts';
import { signIn } from '#page/testing/open-panel.tsx';
import {
  deferred,
  noConnection,
  refusal,
  stubService,
  type SentRequest,
} from '#page/testing/stub-service.ts';
import {
  createAccountTask,
  deleteAccountTask,
  loadAccountTasks,
  releaseAccountTasks,
  setTaskStatus,
  type AccountTask,
} from '../../practice/tasks/account-tasks.ts';

const SOLUTION = 'capital-markets';
const KEY = `kiv_tasks_${SOLUTION}`;
const TASKS = '/api/v1/account/tasks';

const load = () => loadAccountTasks(SOLUTION, new AbortController().signal);
const create = (title: string, form?: string) =>
  createAccountTask(SOLUTION, { title, priority: 'low', form });
/**
 * Reads past the page's own state, for whichever account is signed in at the moment of the call.
 */
const stored = async () =>
  JSON.parse((await zideverBridge!.lists.read(KEY, currentAccount())) ?? '[]') as AccountTask[];
/**
 * The newest entry comes first. Rows of another source, such as the service brings along by
 * itself, are left out.
 */
const written = async () =>
  (await stored())
    .filter(({ source }) => source === 'manual')
    .map(({ title, status, unsent }) => `${title} ${status}${unsent ? ' unsent' : ''}`);

beforeEach(() => signIn());

test('what was written without the service outlives a restart and arrives once, as last changed', async () => {
  stubService({ '*': noConnection });
  // Awaited one after the other, so the order is fixed; each call resolves although nothing can be
  // sent.
  const [first, dropped] = [await create('甲'), await create('不要了'), await create('乙')];
  expect(first.id).toMatch(/^task_\d+_[0-9a-z]{6}$/);
  await setTaskStatus(SOLUTION, first.id, 'done');
  await deleteAccountTask(SOLUTION, dropped.id);
  await expect(load()).rejects.toThrow('网络连接失败');
  startFresh();

  stubService();
  // Two loads at once must not send the same entry twice.
  await Promise.all([load(), load()]);
  expect(await written()).toEqual(['乙 todo', '甲 done']);
});

test('what came out of a backup is sent only at the user’s word', async () => {
  stubService({ '*': noConnection });
  await create('甲');
  const restored = (await stored()).map((item) => ({ ...item, waits: true }));
  // Written straight to the database, as restoring a backup would leave it.
  await zideverBridge!.lists.write(KEY, JSON.stringify(restored), currentAccount());
  startFresh();
  const sent = stubService();
  // A function, because `sent` goes on growing between the two checks.
  const posts = () => sent.filter(({ method }) => method === 'POST').length;
  await load();
  expect([posts(), await written()]).toEqual([0, ['甲 todo unsent']]);
  await releaseAccountTasks(SOLUTION);
  await load();
  expect([posts(), await written()]).toEqual([1, ['甲 todo']]);
});

test('what the service has not confirmed when the program ends is there at the next start, and waits for a press', async () => {
  const answer = deferred();
  stubService({ [`POST ${TASKS}`]: answer.promise });
  await load();
  const creating = create('甲');
  // The entry is stored before the service has answered; otherwise a crash at this point would
  // lose it.
  await vi.waitFor(async () => expect(await written()).toEqual(['甲 todo unsent']));
  // The stored text at the moment of the open request, kept to be put back below.
  const left = (await zideverBridge!.lists.read(KEY, currentAccount()))!;
  answer.resolve(refusal(409, '任务已满'));
  await expect(creating).rejects.toThrow('任务已满');
  // A refusal is a definite answer: the entry leaves the list, and the caller gets the error.
  expect(await written(), 'after a refusal').toEqual([]);

  // Puts the list back as if the program had ended in the middle of the request. The service may
  // or may not have the entry, so loading alone must not post it.
  await zideverBridge!.lists.write(KEY, left, currentAccount());
  startFresh();
  const sent = stubService();
  await load();
  expect(sent.filter(({ method }) => method === 'POST')).toEqual([]);
  await releaseAccountTasks(SOLUTION);
  await load();
  expect(await written()).toEqual(['甲 todo']);
});

test('an entry is stored while others before it still wait for the service', async () => {
  await create('甲');
  const answer = deferred();
  stubService({ '*': answer.promise });
  // `allSettled`, since the requests fail in the end and a rejection must not stop the test.
  const begun = Promise.allSettled([load(), create('乙'), create('丙')]);
  const all = ['丙 todo unsent', '乙 todo unsent', '甲 todo'];
  // Sorted, because the order in which the entries get stored isn't certain here. `all` is in
  // code-unit order and also has the newest first, so the last check needs no sorting.
  await vi.waitFor(async () => expect((await written()).toSorted()).toEqual(all));
  answer.resolve(noConnection);
  await begun;
  expect(await written()).toEqual(all);
});

// With `POST` only the sending hangs; with `*` the loading hangs, too.
test.each(['POST', '*'])('who signs out while %s hangs finds the entry once', async (method) => {
  const owner = useAuthStore.getState().user!.email;
  const answer = deferred();
  stubService({ [`${method} ${TASKS}`]: answer.promise });
  const begun = Promise.allSettled([load(), create('甲')]);
  await vi.waitFor(async () => expect(await written()).toEqual(['甲 todo unsent']));
  // Signs in as somebody else while the requests are still open. Their late failure must not write
  // the entry into this account's list, nor add it a second time to the owner's.
  await signIn();
  answer.resolve(noConnection);
  await begun;
  expect(await written()).toEqual([]);
  await signIn(owner);
  expect(await written()).toEqual(['甲 todo unsent']);
});

test('what waits is replaced only by the form that it came from, as long as that says the same', async () => {
  stubService({ '*': noConnection });
  for (const form of ['1', '2']) await create('报税', form);
  const left = (await stored()).map((item) => ({ ...item, waits: true }));
  await zideverBridge!.lists.write(KEY, JSON.stringify(left), currentAccount());
  startFresh();
  stubService();
  // Form 3 left nothing waiting, and form 2 left another title, so both calls add an entry. The
  // third matches form 1 in form and title and takes the place of what waited: 2 + 3 − 1 = 4
  // entries, of which the one of form 2 still waits.
  await create('报税', '3');
  await create('开票', '2');
  await create('报税', '1');
  expect(await written()).toEqual(['报税 todo', '开票 todo', '报税 todo', '报税 todo unsent']);
});

test('a post whose answer was lost is not repeated, and a second of the same name is still sent', async () => {
  await create('报税');
  // A 504 doesn't tell whether the service did the work, so both entries stay unsent.
  stubService({ '*': refusal(504) });
  await create('报税');
  await create('报税');
  stubService();
  // Plays the post that did arrive although its answer was lost. The service now has two rows of
  // this title, the list one confirmed and two unsent: one of these is matched with the second
  // row, and the other is posted, which makes three.
  await requestOk(TASKS, { body: { title: '报税', priority: 'low', solution_id: SOLUTION } });

  // Starts a new record, so that the direct post above isn't counted.
  const sent = stubService();
  await load();
  expect(sent.filter(({ method }) => method === 'POST')).toHaveLength(1);
  expect(await written()).toEqual(['报税 todo', '报税 todo', '报税 todo']);
});

test('a post that is answered with a mere "ok" is found in the list', async () => {
  // Taken before the next stub replaces it: the post below is really carried out there, and just
  // its answer is swapped for a bare "ok".
  const service = globalThis.fetch;
  stubService({
    [`POST ${TASKS}`]: async ({ headers, body }: SentRequest) => {
      await service(API_BASE + TASKS, { method: 'POST', headers, body: JSON.stringify(body) });
      return new Response('ok');
    },
  });
  const added = await create('报税');
  expect(added).not.toHaveProperty('unsent');
  // The id is no longer a local one, so the row was found in the service's list.
  expect(added.id).not.toMatch(/^task_\d+_/);
  expect(await written()).toEqual(['报税 todo']);

  // It has been made, whatever becomes of the list.
  stubService({ [`POST ${TASKS}`]: new Response('ok'), [`GET ${TASKS}`]: refusal(500) });
  expect(await create('开票')).not.toHaveProperty('unsent');
  expect(await written()).toEqual(['开票 todo', '报税 todo']);
});

test('a refused entry goes on waiting and holds up no other; one whose status is missing is not posted again', async () => {
  stubService({ '*': noConnection });
  // The empty title is what the service will refuse.
  await create('');
  await setTaskStatus(SOLUTION, (await create('甲')).id, 'doing');
  // The post of 甲 gets through, but its status doesn't. The next load has to send the status
  // alone, or there would be a second 甲.
  stubService({ 'PUT *': noConnection });
  await expect(load()).rejects.toThrow('网络连接失败');
  stubService();
  await expect(load()).rejects.toThrow('标题不能为空');
  // The leading blank belongs to the empty title, which is still unsent.
  expect(await written()).toEqual(['甲 doing', ' todo unsent']);
});

test('a row that is deleted while it is being sent is deleted on the service', async () => {
  stubService({ '*': noConnection });
  const { id } = await create('甲');
  const sent = stubService({ 'POST *': { id: 'a/b', title: '甲' }, 'DELETE *': {} });
  await Promise.all([load(), deleteAccountTask(SOLUTION, id)]);
  // The caller knows just the local id. The deletion has to wait for the id from the post's answer
  // and use that, with its slash encoded.
  expect(sent.at(-1)).toMatchObject({ method: 'DELETE', path: `${TASKS}/a%2Fb` });
  expect((await stored()).map((task) => task.id)).not.toContain('a/b');
});

test('nothing is sent for the next account, and what waits is kept for its owner', async () => {
  const owner = useAuthStore.getState().user!.email;
  stubService({ '*': noConnection });
  await create('保密');
  const late = deferred();
  // Holds the first account's loading open across the change of user.
  const sent = stubService({ [`GET ${TASKS}`]: late.promise });
  const loading = load().catch(() => 'given up');
  await signIn();
  late.resolve({ tasks: [] });
  expect(await loading).toBe('given up');
  await load();
  // Covers the paths and bodies of the requests recorded since the stub was set, including those
  // of the second account's load.
  expect(JSON.stringify(sent)).not.toContain('保密');

  stubService();
  await signIn(owner);
  await load();
  expect(await written()).toEqual(['保密 todo']);
});

test('an entry that can be neither sent nor stored is not reported as saved', async () => {
  stubService({ '*': noConnection });
  // With the service out of reach as well, the entry would exist nowhere, so `create` has to
  // reject.
  vi.mocked(zideverBridge!.lists.write).mockRejectedValue(new Error('disk full'));
  await expect(create('甲')).rejects.toThrow('未能暂存到本机');
});

test('a damaged copy reads as empty, and an answer without a list empties the copy', async () => {
  await zideverBridge!.lists.write(KEY, '[{"id":', currentAccount());
  await load();
  // The damaged text didn't stop the load: the service's rows have replaced it.
  expect(await stored()).not.toEqual([]);
  stubService({ [`GET ${TASKS}`]: {} });
  await load();
  expect(await stored()).toEqual([]);
});

test('what an earlier version left in local storage is taken over by its owner', async () => {
  const { user } = useAuthStore.getState();
  const task = { title: '甲', status: 'todo', priority: 'low', source: 'manual', unsent: true };
  // One entry of the user's own and two of somebody else's, of which the last is confirmed, as
  // `JSON.stringify` leaves out an undefined field.
  const old = [
    { ...task, id: 'task_1', owner: user!.userId },
    { ...task, id: 'task_2', owner: 'somebody else' },
    { ...task, id: 'task_3', owner: 'somebody else', unsent: undefined },
  ];
  localStorage.setItem(KEY, JSON.stringify(old));
  await load();
  expect(await written()).toEqual(['甲 todo']);
  // The other user's unsent entry stays for them. Their confirmed one is dropped, since the
  // service has it.
  expect(JSON.parse(localStorage.getItem(KEY)!)).toEqual([old[1]]);
});

test('a list from before there were accounts belongs to whoever opens it first', async () => {
  const task = { title: '甲', status: 'todo', priority: 'low', source: 'manual' };
  // Neither has an owner. The first id has the form of a local one, so that entry is marked as
  // unsent and waiting; `known` came from the service and is just claimed.
  const old = [
    { ...task, id: 'task_1767000000000_k3x9qa' },
    { ...task, id: 'known', title: '乙' },
  ];
  localStorage.setItem(KEY, JSON.stringify(old));
  const sent = stubService({ [`GET ${TASKS}`]: noConnection });
  // The load fails, yet the old list has been taken over by then.
  await load().catch(() => undefined);
  // Deleting an id that isn't in the list must leave the others as they are.
  await deleteAccountTask(SOLUTION, 'none');
  expect(await written()).toEqual(['甲 todo unsent', '乙 todo']);
  // The service never had the first one, and gets it only at the user's word.
  stubService({ [`GET ${TASKS}`]: { tasks: [{ ...task, id: 'known', title: '乙' }] } });
  await load();
  expect(await written()).toEqual(['甲 todo unsent', '乙 todo']);
  expect(sent.filter(({ method }) => method === 'POST')).toEqual([]);
  // Nobody else's entries were left in it, so the old key is removed.
  expect(localStorage.getItem(KEY)).toBeNull();
});

test('what was deleted elsewhere leaves the list', async () => {
  const gone = { id: 'gone', title: '甲', status: 'todo', source: 'manual' };
  stubService({
    [`GET ${TASKS}`]: { tasks: [gone, { ...gone, id: 'gone, too' }] },
    [`* ${TASKS}/*`]: refusal(404),
  });
  // Both rows are in the stored list now, while the service answers 404 to whatever addresses one
  // of them.
  await load();
  // For a deletion, 404 means that the goal is reached, so it doesn't reject. A change of status
  // does reject, because it was lost, but the row leaves the list all the same.
  await deleteAccountTask(SOLUTION, 'gone');
  await expect(setTaskStatus(SOLUTION, 'gone, too', 'done')).rejects.toThrow('已被删除');
  expect(await written()).toEqual([]);
});
