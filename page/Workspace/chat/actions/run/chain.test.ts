/*
 * Changes the signed-in account while the first of three copy steps is under way, and checks
 * whether the other two still run. The change is made inside the mocked clipboard write, so it is
 * complete before the chain compares accounts again for the second step.
 */
import { expect, test, vi } from 'vitest';
import { stubBridge } from '#page/testing/stub-bridge.ts';
import { stubService } from '#page/testing/stub-service.ts';
import { useAuthStore } from '#page/service/sign-in/auth-store.ts';
import { runActionChain } from './chain.ts';

const { login, logout, silentRefresh } = useAuthStore.getState();

const signIn = (name: string): Promise<boolean> => {
  stubService({ '*': { access_token: name, refresh_token: name } });
  return login(`${name}@kiv.example`, 'secret');
};
const expire = (): Promise<boolean> => {
  stubService({ '*': new Response('', { status: 401 }) });
  return silentRefresh();
};

const LEFT = '发起操作的用户已退出登录，操作未执行';

test.each<
  [string, string | undefined, (bridge: ReturnType<typeof stubBridge>['bridge']) => unknown]
>([
  ['the user signs out', LEFT, logout],
  ['the sign-in expires', undefined, expire],
  ['it expires and the same user signs in', undefined, () => expire().then(() => signIn('a'))],
  ['it expires and somebody else signs in', LEFT, () => expire().then(() => signIn('b'))],
  [
    'the back end can’t read who it is',
    undefined,
    ({ session }) => vi.mocked(session.get).mockResolvedValue(null),
  ],
])('when %s during a step, the later ones end with: %s', async (_, error, meanwhile) => {
  const { bridge } = stubBridge({ copilot: { clipboard: { write: () => ({ success: true }) } } });
  const write = vi.mocked(bridge.copilot.clipboard.write);
  // Once only: the first step has passed its own user check by then, and later writes use the
  // plain stub.
  write.mockImplementationOnce(async () => {
    await meanwhile(bridge);
    return { success: true };
  });
  await signIn('a');
  const copy = { type: 'clipboard_write', label: '', params: { text: '甲' } };
  const entries = await runActionChain([copy, copy, copy]);
  expect(entries.map((entry) => entry.error)).toEqual([undefined, error, error]);
  // A refused step fails without ending the run, so two entries carry the message while the
  // clipboard was reached once instead of three times.
  expect(write).toHaveBeenCalledTimes(error ? 1 : 3);
});
