/*
 * Mounts a small list with a button that adds to it, and checks what `useMutation` does when the
 * change fails. The query fills the list, the mutation names the query's key in `reloads`, and the
 * stub decides how each request ends. What counts is the order: an uncertain change stays pending
 * until the list has been loaded again, and only then is its error shown.
 */
import { expect, test } from 'vitest';
import { settled, signIn } from '#page/testing/open-panel.tsx';
import { eventually, mount, press, shown } from '#page/testing/mount.tsx';
import { deferred, noConnection, refusal, stubService } from '#page/testing/stub-service.ts';
import { Button } from '#page/ui/actions/Button.tsx';
import { ToastStore } from '#page/ui/overlays/toasts/toasts.ts';
import { requestJson, requestOk } from '../requests/request.ts';
import { list, text } from '../requests/schema.ts';
import { queryOptions, useMutation, useQuery } from './query.ts';

const targets = queryOptions({
  queryKey: ['targets'],
  queryFn: () => requestJson('/targets', list(text)),
});

function Targets() {
  const { data = [] } = useQuery(targets);
  const add = useMutation({
    mutationFn: () => requestOk('/targets', { body: {} }),
    reloads: [targets.queryKey],
    showsError: true,
  });
  return (
    <>
      {data.join()}
      <Button busy={add.isPending} onClick={() => add.mutate()}>
        添加
      </Button>
      {add.error && '请重试'}
    </>
  );
}

test.each([
  ['no connection', noConnection, true],
  ['a gateway that waited in vain', refusal(504), true],
  ['a refusal', refusal(409), false],
])(
  'after %s the list is loaded before anyone repeats the change: %#',
  async (_, answer, inDoubt) => {
    const loaded = deferred();
    // The first load gets 甲 at once; the second hangs until the test resolves it, which holds the
    // mutation in its pending state.
    const answers: unknown[] = [['甲'], loaded.promise];
    const sent = stubService({ 'GET /targets': () => answers.shift(), 'POST /targets': answer });
    await mount(<Targets />);
    await eventually(() => expect(shown()).toContain('甲'));
    await press('添加');
    if (inDoubt) {
      // The first load, the change, and the reload that the uncertain outcome sets off.
      await eventually(() => expect(sent).toHaveLength(3));
      expect(shown()).not.toContain('请重试');
      // Pressed while the change is still pending: the count of 3 at the end shows that this sent
      // nothing.
      await press('添加');
      loaded.resolve(['甲', '乙']);
    }
    await settled();
    // After a 409 it is certain that nothing was added, so the old list stays without a reload.
    expect(shown()).toMatch(inDoubt ? /^甲,乙添加请重试/ : /^甲添加请重试/);
    expect(sent).toHaveLength(inDoubt ? 3 : 2);
  },
);

test('what becomes of a change is told to nobody else who has signed in meanwhile', async () => {
  await signIn();
  const answer = deferred();
  stubService({ 'GET /targets': [], 'POST /targets': answer.promise });
  const show = await mount(<Targets />);
  await press('添加');
  // With the component gone, `showsError` no longer holds back the toast. Only the change of user,
  // which replaces the 409 with an abort error, keeps it away.
  await show(null);
  await signIn();
  answer.resolve(refusal(409, '北辰户外已有此目标'));
  await settled();
  expect(ToastStore.getState().toasts).toEqual([]);
});
