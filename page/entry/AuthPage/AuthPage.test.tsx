import { act } from 'react';
import { MemoryRouter } from 'react-router';
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { useAuthStore } from '#page/service/sign-in/auth-store.ts';
import { useSignInLinks } from '#page/session/sign-in-link.ts';
import { eventually, field, mount, press, shown, type } from '#page/testing/mount.tsx';
import { stubService, type SentRequest } from '#page/testing/stub-service.ts';
import { AuthPage } from './AuthPage.tsx';

const service = vi.hoisted(() => ({ isOwn: true }));
vi.mock('#page/service/address.ts', async (original) => ({
  ...(await original<object>()),
  get SERVICE_IS_OWN() {
    return service.isOwn;
  },
}));

const open = (address = '/auth') =>
  mount(
    <MemoryRouter initialEntries={[address]}>
      <AuthPage />
    </MemoryRouter>,
  );

let sent: SentRequest[];
let answer: Response;

beforeEach(() => {
  useAuthStore.setState(useAuthStore.getInitialState());
  sent = stubService({ '*': () => answer });
});

const submit = (name: '登录' | '注册') =>
  act(async () => {
    const buttons = [...document.querySelectorAll<HTMLButtonElement>('[type=submit]')];
    buttons.find(({ textContent }) => textContent === name)!.click();
  });

test.each([true, false])('how to sign in is told for the own service only: %s', async (isOwn) => {
  service.isOwn = isOwn;
  await open();
  expect(shown().includes('任意邮箱加至少 6 位的密码')).toBe(isOwn);
});

test('what is missing is said at its field, and nothing is sent', async () => {
  await open();
  await type('密码', '   ');
  await submit('登录');
  expect(shown()).toContain('请填写邮箱');
  expect(shown()).toContain('请填写密码');
  expect(document.activeElement).toBe(field('邮箱'));

  await type('邮箱', 'chen＠firm');
  expect(shown()).toContain('邮箱格式不正确');
  await type('邮箱', 'chen@firm.example');
  expect(shown()).not.toContain('邮箱格式不正确');

  await press('注册');
  await type('密码', '12345');
  await submit('注册');
  expect(shown()).toContain('密码至少需要 6 位');
  expect(sent).toEqual([]);
});

test('a refusal loses nothing that was typed, and an unconfirmed address gets its mail again', async () => {
  await open();
  await type('邮箱', ' chen@firm.example ');
  await type('密码', ' secret12 ');
  answer = Response.json(
    { detail: '邮箱尚未验证' },
    { status: 403, headers: { 'X-Email-Unverified': 'true' } },
  );
  await submit('登录');
  expect(sent[0]).toMatchObject({
    path: '/api/v1/users/login',
    body: { email: 'chen@firm.example', password: 'secret12' },
  });
  expect(shown()).toContain('邮箱尚未验证');
  expect(field('密码').value).toBe(' secret12 ');

  answer = Response.json({});
  await press('重发确认邮件');
  expect(sent[1]).toMatchObject({
    path: '/api/v1/users/resend-verification',
    query: { email: 'chen@firm.example' },
  });
  expect(shown()).toContain('确认邮件已发送，请查收');
  expect(shown()).not.toContain('邮箱尚未验证');

  answer = Response.json({ detail: 'Incorrect email or password' }, { status: 401 });
  await submit('登录');
  const alert = document.querySelector('[role=alert]');
  expect(alert?.textContent, 'the reason stands alone').toBe('Incorrect email or password');
});

const link = (token: string, email = 'wang@firm.example', state = '') =>
  act(async () =>
    useSignInLinks.setState({ callback: { token, email, name: '', refreshToken: '', state } }),
  );
const opaque = 'opaque-token';
const numbered = `e30.${btoa('{"sub":17}')}.c2ln`;

test('a link that nobody asked for opens nothing that is stored for the address it claims', async () => {
  await open();
  answer = Response.json({ detail: '无效' }, { status: 401 });
  await link(opaque);
  await eventually(() => expect(shown()).toContain('登录链接无效或已过期'));
  answer = Response.json({});
  await link(numbered);
  await eventually(() => expect(shown()).toContain('服务没有确认这个地址'));
  await press('登录此账号');
  // What this machine has made up is no id of the service's.
  const user = { name: '未确认的账号', email: '', account: 'link:17' };
  expect(useAuthStore.getState().user).toEqual(user);
});

test.each([
  ['no role', 403, 'account'],
  ['no such page', 404, 'account'],
  ['trouble', 503, 'address'],
])(
  'a service that answers %s has accepted the token only if it refuses others',
  async (_what, status, asked) => {
    stubService({
      '*': ({ headers }: SentRequest) =>
        Response.json(
          {},
          { status: headers['Authorization'] === 'Bearer not-a-token' ? 401 : status },
        ),
    });
    vi.stubGlobal('open', vi.fn());
    await open();
    await press('使用 Google 账号登录');
    await link(`e30.${btoa('{"email":"fang@firm.example"}')}.c2ln`);
    const words = { account: '账号：fang@firm.example', address: '邮箱：wang@firm.example' };
    await eventually(() => expect(shown()).toContain(words[asked as keyof typeof words]));
  },
);

test('after a second press the sign-in of the first still counts', async () => {
  const browser = vi.fn<(url: string) => void>();
  vi.stubGlobal('open', browser);
  await open();
  answer = Response.json({});
  await press('使用 Google 账号登录');
  await link(opaque, '');
  await eventually(() => expect(shown()).toContain('服务没有说明这是谁的账号'));
  await press('忽略');
  await press('使用 Google 账号登录');
  answer = Response.json({});
  const state = new URL(browser.mock.calls[0]![0]).searchParams.get('state')!;
  await link(`e30.${btoa('{"email":"fang@firm.example"}')}.c2ln`, '', state);
  await eventually(() => expect(useAuthStore.getState().user?.email).toBe('fang@firm.example'));
});

test('eleven minutes after the press a link is one that nobody asked for', async () => {
  vi.stubGlobal('open', vi.fn());
  await open();
  await press('使用 Google 账号登录');
  const later = performance.now() + 11 * 60_000;
  vi.spyOn(performance, 'now').mockReturnValue(later);
  onTestFinished(() => void vi.restoreAllMocks());
  answer = Response.json({});
  await link(opaque);
  await eventually(() => expect(shown()).toContain('服务没有确认这个地址'));
});

test('what was stored with a password opens to it once, and then to a yes', async () => {
  vi.stubGlobal('open', vi.fn());
  const auth = useAuthStore.getState();
  answer = Response.json({ access_token: 'a' });
  await auth.login('Wang@firm.example', 'secret12');
  const comeBack = async () => {
    auth.logout();
    answer = Response.json({});
    await press('使用 Google 账号登录');
    await link(opaque);
    await eventually(() => expect(shown()).toContain('用这个邮箱登录？'));
  };
  await open();
  await comeBack();
  answer = Response.json({ detail: '邮箱或密码错误' }, { status: 401 });
  await type('登录密码', 'wrong');
  await press('确认登录');
  await eventually(() => expect(shown()).toContain('邮箱或密码错误'));
  expect(useAuthStore.getState().user).toBeNull();
  answer = Response.json({ access_token: 'b' });
  await type('登录密码', 'secret12');
  await press('确认登录');
  await eventually(() => expect(useAuthStore.getState().token).toBe('b'));

  await comeBack();
  await press('确认登录');
  const { token, user } = useAuthStore.getState();
  expect({ token, user }).toMatchObject({ token: opaque, user: { email: 'wang@firm.example' } });
});

test('a shared code opens the sign-up, can be cleared, and typed anew letter by letter', async () => {
  await open('/auth?ref=SPRING');
  expect(shown()).toContain('分享码：SPRING');
  await press('清除分享码');
  await press('有分享码？');
  await type('分享码（可选）', 'K');
  await type('分享码（可选）', 'KIV');
  await type('邮箱', 'lin@firm.example');
  await type('密码', 'secret12');
  answer = Response.json({ message: 'ok' });
  await submit('注册');
  expect(sent[0]!.body).toMatchObject({ username: 'lin', referral_code: 'KIV' });
  // The address waits for its confirmation; then the user signs in with what is already there.
  expect(shown()).toContain('注册成功！请查收邮箱完成验证，然后登录。');
  expect(field('邮箱').value).toBe('lin@firm.example');
  await submit('登录');
});
