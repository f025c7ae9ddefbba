/*
 * Tests the whole settings page through what a user sees and presses, with the bridge and the
 * service replaced by stubs. Before each test the mocks are cleared and a signed-in user, a
 * solution and default answers are put in place; a test then lays its own answers over these
 * before opening the page. Most checks read the page's text as one run, so they also cover the
 * order of the pieces. Bridge calls are checked where it matters that something was, or was not
 * yet, done.
 */
import type { MemoryFact, UserProfile } from '#bridge/records/memory.ts';
import type { ScheduledJob } from '#bridge/records/scheduler.ts';
import { MemoryRouter } from 'react-router';
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { useSolutionStore } from '#page/session/solution-store.ts';
import { useAuthStore } from '#page/service/sign-in/auth-store.ts';
import { eventually, field, mount, press, shown, type } from '#page/testing/mount.tsx';
import { onFreshStart } from '#page/session/fresh-start.ts';
import { stubBridge } from '#page/testing/stub-bridge.ts';
import { refusal, stubService } from '#page/testing/stub-service.ts';
import { formatDateTime } from '#page/ui/format/index.ts';
import { Settings } from './Settings.tsx';

const stats = vi.fn();
const backup = {
  create: vi.fn(),
  restore: vi.fn(),
  look: vi.fn(),
  restoreWithPassword: vi.fn(),
};
/**
 * Given a working implementation here, which clearAllMocks leaves alone: it forgets the recorded
 * calls, not this function.
 */
const observer = {
  setEnabled: vi.fn(async (enabled: boolean) => ({ success: true as const, enabled })),
};

/**
 * Settings and its links use useNavigate, which throws outside a router.
 */
const open = () =>
  mount(
    <MemoryRouter>
      <Settings />
    </MemoryRouter>,
  );

beforeEach(() => {
  vi.clearAllMocks();
  // The size comes out as 5.1 MB, as 5,400,000 / 1,048,576 is about 5.15. The tables with 0 and -1
  // rows are there to be left out of the badges.
  stats.mockResolvedValue({ dbSizeBytes: 5_400_000, tables: { 消息: 12, tasks: 0, old: -1 } });
  stubService({ '*': refusal(403) });
  stubBridge({
    db: { stats, backup, clearCache: async () => 7 },
    moduleFlags: {
      getAll: async () => ({ copilot: true, behaviorObserver: false, patternRecognizer: false }),
    },
    observer,
    pattern: { setEnabled: () => Promise.reject(new Error('没有权限')) },
  });
  // The members section needs both the token and the solution id set here, besides the bridge. The
  // role 'user' is an ordinary one.
  useAuthStore.setState({ token: 'token', user: { name: '陈', email: 'a@b.cn', role: 'user' } });
  useSolutionStore.setState({ solutionId: 'law-firm' });
});

test('a backup tells its password, the cache how much it held', async () => {
  await open();
  // The text runs from the badge for 消息 straight into the first button, which proves that no badge
  // was drawn for tasks or old.
  expect(shown()).toContain('数据库大小：5.1 MB消息: 12备份本地数据');
  backup.create.mockResolvedValueOnce({ ok: true, path: '/a.kivbackup', password: 'f00' });
  await press('备份本地数据');
  expect(shown()).toContain('备份成功！\n文件：/a.kivbackup\n密码：f00\n');
  // An answer that is not ok and has no error means that the user closed the dialog, which is told
  // apart from the rejected call further down.
  backup.create.mockResolvedValueOnce({ ok: false });
  await press('备份本地数据');
  expect(shown()).toContain('已取消');
  backup.create.mockRejectedValueOnce(new Error('数据库未初始化'));
  await press('备份本地数据');
  expect(shown()).toContain('备份失败：数据库未初始化');
  await press('清除缓存');
  expect(shown()).toContain('已清除 7 条缓存');
});

test('a restore asks for the password until it is right, then says what it replaces, and asks', async () => {
  const forget = vi.fn();
  // onFreshStart returns the function that takes the listener away again, and running it at the
  // end keeps this listener out of later tests.
  onTestFinished(onFreshStart(forget));
  await open();
  backup.restore.mockResolvedValueOnce({ ok: false, needPassword: true, filePath: '/a.kivbackup' });
  await press('恢复本地数据');
  await type('备份密码', 'wrong');
  const error = '密码错误或备份文件已损坏';
  // Only the first look fails; the later default answer lets the second attempt through.
  backup.look.mockResolvedValueOnce({ ok: false, error });
  await press('确认恢复');
  expect(shown()).toContain(error);
  // The form must survive a wrong password with its text, so that it can be corrected rather than
  // typed afresh.
  expect(field('备份密码').value).toBe('wrong');

  const account = 'b@kiv.example';
  const held = { conversations: 3, tasks: 1 };
  const contents = { ok: true, account, now: { conversations: 1200 }, held, others: [] };
  const unsent = ['报税', '转账'];
  // The month counts from zero, so this is 2 March in local time and is expected as 2026/3/2
  // whatever the time zone.
  backup.look.mockResolvedValue({
    ...contents,
    lastUse: new Date(2026, 2, 2).toISOString(),
    unsent,
  });
  // The blanks are deliberate: the restore is later expected to receive 'right' without them, as
  // with a password pasted carelessly.
  await type('备份密码', ' right ');
  await press('确认恢复');
  expect(shown()).toMatch(
    /只替换账户 b@kiv.*现有数据：对话 1,200备份（截至 2026\/3\/2）：对话 3、任务 1尚未发送到服务.*（2 项）报税转账/,
  );
  // The right password only leads to the comparison of present and stored data. Nothing may be
  // replaced until the second button is pressed.
  expect(backup.restoreWithPassword).not.toHaveBeenCalled();
  backup.restoreWithPassword.mockResolvedValue({
    ok: true,
    preRestoreBackup: '/c.db',
    account,
    held,
    pausedJobs: ['对账'],
  });
  await press('替换数据');
  expect(backup.restoreWithPassword).toHaveBeenCalledWith('/a.kivbackup', 'right');
  expect(shown()).toMatch(
    /恢复成功！\n账户 b@kiv\.example：对话 3、任务 1\n.*都已暂停.*：对账\n.*\/c\.db/,
  );
  // The conversation on the screen may not be in the backup.
  expect(forget).toHaveBeenCalledOnce();
  expect(shown()).not.toContain('确认恢复');
  // One read belongs to opening the page and one follows the restore, since the sizes shown before
  // no longer hold. The attempt with the wrong password adds none.
  expect(stats).toHaveBeenCalledTimes(2);
});

test('a backup that opens without a password is asked about too, and a no changes nothing', async () => {
  await open();
  // No password is needed here, so the form is skipped, but the question about replacing the data
  // must still come.
  backup.restore.mockResolvedValueOnce({ ok: false, needPassword: false, filePath: '/auto' });
  backup.look.mockResolvedValue({ ok: true, account: 'a', now: {}, held: {}, others: [] });
  await press('恢复本地数据');
  expect(shown()).toContain('现有数据：无');
  await press('取消');
  expect(shown()).toContain('已取消');
  expect(backup.restoreWithPassword).not.toHaveBeenCalled();
});

test('what watches the user is switched on only with consent', async () => {
  await open();
  await press('开启行为观察');
  expect(shown()).toContain('每 5 秒采样一次');
  // A no must stop the change before it reaches the observer, hence the check that it was not
  // called.
  await press('取消');
  expect(observer.setEnabled).not.toHaveBeenCalled();
  await press('开启行为观察');
  await press('开启');
  expect(observer.setEnabled).toHaveBeenCalledWith(true);
  // This module asks for no consent: the failure appears straight after the press, with no dialog
  // to answer. Its stub rejects, and the message joins the label with the reason.
  await press('开启模式识别与自动化建议');
  expect(shown()).toContain('模式识别与自动化建议未能开启：没有权限');
});

// Each case pairs an answer with the text it must lead to. A 403 is a plain statement about rights
// and not an error, a 500 is an error, success: false is one despite its status of 200, and a
// missing list counts as empty. The last user has an empty email, so the id is shown.
test.each([
  [new Response('', { status: 403 }), '您不是此方案的管理员，无法查看用户列表。'],
  [new Response('', { status: 500 }), 'HTTP 500'],
  [Response.json({ success: false }), '加载失败'],
  [Response.json({ success: true }), '暂无用户。可在管理后台添加。'],
  [
    Response.json({ success: true, users: [{ user_id: 'u1', email: '', is_admin: true }] }),
    'u1管理员',
  ],
])('members of the solution: %#', async (answer, text) => {
  stubService({ 'GET /admin/api/admin/solutions/law-firm/users': answer });
  await open();
  await eventually(() => expect(shown()).toContain(text));
});

test('what was made in a conversation can be found, paused and ended', async () => {
  // The id equals the label, so the calls to pause and delete can be checked by the job's name.
  const job = (label: string, more: Partial<ScheduledJob>): ScheduledJob => ({
    id: label,
    label,
    type: 'cron',
    status: 'active',
    action: { type: 'notify' },
    runCount: 0,
    createdAt: '2026-01-05T01:00:00Z',
    updatedAt: '2026-01-05T01:00:00Z',
    ...more,
  });
  // Reassigned by the delete stub; list reads the variable anew at each call, so the reload after
  // a deletion sees the shorter list.
  let jobs = [
    job('对账', { cronExpr: '30 9 * * 1', lastRunAt: '2026-01-05T01:30:00Z' }),
    job('合同', {
      type: 'watch',
      watchPath: '/客户/合同',
      action: { type: 'open_app', params: { target: '/a.pdf' } },
    }),
    job('开庭', {
      type: 'once',
      status: 'paused',
      delayMs: 3_600_000,
      updatedAt: '2026-01-06T01:00:00Z',
    }),
    job('旧的', { type: 'once', status: 'completed' }),
  ];
  const scheduler = {
    list: async () => jobs,
    onJobExecuted: () => () => undefined,
    pause: vi.fn(async () => ({ success: true })),
    delete: vi.fn(async (id: string) => {
      jobs = jobs.filter((one) => one.id !== id);
      return { success: true };
    }),
  };
  stubBridge({ scheduler });
  await open();
  await eventually(() => expect(shown()).toContain('每周一 09:30（北京时间）'));
  expect(shown()).toContain('文件夹有变化时：/客户/合同 · 打开 /a.pdf尚未运行');
  // The due time counts from createdAt, not from the later updatedAt: 01:00 plus 3,600,000 ms, one
  // hour, is 02:00 on 5 January.
  expect(shown()).toContain(`开庭已暂停一次，${formatDateTime('2026-01-05T02:00:00Z')}`);
  expect(shown()).not.toContain('旧的');
  await press('暂停 对账');
  expect(scheduler.pause).toHaveBeenCalledExactlyOnceWith('对账');
  await press('删除 合同');
  // The first press only opens the question; the scheduler is called after the second.
  expect(scheduler.delete).not.toHaveBeenCalled();
  await press('删除任务');
  await eventually(() => expect(shown()).not.toContain('/客户/合同'));
});

test('what is remembered is listed once, and a wrong fact can be taken back', async () => {
  let profile: UserProfile = { company: '星辰科技', taxpayerType: 'small' };
  const fact = (id: string, key: string, value: string, category = 'custom') =>
    ({ id, key, value, category }) as MemoryFact;
  // The first fact repeats the company from the profile and must appear once. The third shows that
  // a stored value, dark, is listed under its readable form.
  let facts = [
    fact('1', '公司名称', '星辰科技', 'business'),
    fact('2', '开户行', '招商银行'),
    fact('3', '文档主题偏好', 'dark', 'preference'),
  ];
  // The stubs answer with plain values instead of promises, which Promise.all accepts as well.
  const memory = {
    getProfile: () => profile,
    getFacts: () => facts,
    updateProfile: vi.fn(() => (profile = { taxpayerType: 'small' })),
    deleteFact: vi.fn(() => Boolean((facts = []))),
  };
  stubBridge({ memory });
  await open();
  await eventually(() =>
    expect(shown()).toContain(
      '公司名称星辰科技纳税人类型小规模纳税人开户行招商银行文档主题偏好深色',
    ),
  );
  await press('删除 公司名称');
  expect(memory.updateProfile).not.toHaveBeenCalled();
  await press('删除记忆');
  // A profile entry is forgotten by setting its field to null, whereas the fact below is deleted
  // by its id.
  expect(memory.updateProfile).toHaveBeenCalledExactlyOnceWith({ company: null });
  await press('删除 开户行');
  await press('删除记忆');
  expect(memory.deleteFact).toHaveBeenCalledExactlyOnceWith('2');
  await eventually(() => expect(shown()).not.toContain('招商银行'));
});
