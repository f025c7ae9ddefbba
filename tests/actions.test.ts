/*
 * Sends the program one sentence for each case, presses the buttons it offers, matches the text of
 * the action panel and then looks for the effect in files, notices, the clipboard or the bridge.
 * Replaced system commands append their arguments to logs in the home folder, which the helpers
 * read back. The cases share one program and one home and run in the order of the table, and some
 * build on earlier ones, as recalling a memory does on saving it. The last test restarts the
 * program on the same home and needs the weekly reminder made before.
 */
import { existsSync, mkdirSync, readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { read, utils } from '@e965/xlsx';
import { afterAll, beforeAll, expect, test } from 'vitest';
import '#bridge/page-global.ts';
import { startService, type RunningService } from '#local-service/server.ts';
import { standIn } from './stand-in.ts';
import { enterWorkScreen, openChat, signIn } from './steps.ts';
import { discard, newHome, startProgram, startScreen, until, type Program } from './window.ts';

// Every kind of action, from a sentence in the chat to what it does on this computer.

let screen: Awaited<ReturnType<typeof startScreen>>;
let service: RunningService;
let program: Program;
const home = newHome();
const folder = join(home, 'Documents', '客户资料');
const exported = (name: string) => join(home, 'Documents', 'Kiv Zidever', 'exports', name);

/** The system's opener and notices write down what they are given; its folder dialog picks the one folder. */
standIn(home, 'xdg-open', `echo "$@" >> "${home}/opened"`);
standIn(home, 'notify-send', `echo "$@" >> "${home}/notices"`);
/**
 * Only the environment returned by this last call goes to the program, so it has to reach all
 * three commands.
 */
const env = standIn(home, 'zenity', `echo "${folder}"`);

/**
 * Home and environment are the same at each start, so a restarted program finds the earlier data.
 * `program` is replaced, and the helpers then act on the new page.
 */
const start = async () => {
  program = await startProgram({ display: screen.display, service, home, env });
};
/**
 * A command that has not run yet has left no log, which counts as an empty one.
 */
const logOf = (name: string) =>
  existsSync(join(home, name)) ? readFileSync(join(home, name), 'utf8') : '';
/**
 * The commands run in processes of their own and may write after the panel already reports
 * success, hence the polling.
 */
const logged = (name: string, text: string) => until(text, () => logOf(name).includes(text));
/**
 * The logs only grow, so the last line is the file opened most recently.
 */
const lastOpened = () => logOf('opened').trim().split('\n').at(-1)!;
const sheetOf = (path: string) => Object.values(read(readFileSync(path)).Sheets)[0]!;
const jobs = () => program.page.evaluate(() => globalThis.zideverBridge!.scheduler.list());

/**
 * Reads the clipboard as a user would, by pasting. Text already in the composer would become part
 * of the result, so it has to be empty before.
 */
async function pasted(): Promise<string> {
  const composer = program.page.getByRole('textbox', { name: '输入问题' });
  await composer.press('Control+V');
  return until('pasted text', () => composer.inputValue());
}

/**
 * Waits for the path in the log before it reads the file that was opened last. The amount belongs
 * to a yearly income of 300,000: less 60,000 it leaves 240,000, and 20 % of that less 16,920 is
 * 31,080.
 */
async function taxExported(file: string): Promise<void> {
  await logged('opened', exported(file));
  expect(utils.sheet_to_json(sheetOf(lastOpened()))).toContainEqual({
    项目: '全年应纳税额（元）',
    结果: 31_080,
  });
}

beforeAll(async () => {
  // The scan and the batch analysis count exactly these three files, two of them CSV, and the
  // pipeline merges the two tables.
  mkdirSync(folder, { recursive: true });
  writeFileSync(join(folder, '一月.csv'), '客户,金额\n华信商贸,1200.5\n');
  writeFileSync(join(folder, '二月.csv'), '客户,金额\n远航物流,860\n');
  writeFileSync(join(folder, '合同.txt'), '甲方与乙方签订本合同，违约责任另行约定。');
  [screen, service] = await Promise.all([
    startScreen(),
    startService({ pace: { chunksPerSecond: 2000 } }),
  ]);
  await start();
  await signIn(program.page);
  await enterWorkScreen(program.page, 'law-firm');
  await openChat(program.page);
  await program.page.evaluate(() => {
    // Notes title and text of each notification in session storage, then shows the real one. A
    // proxy leaves the static members, such as the permission, as they were. The replacement lives
    // in the page, so a reload before the notify case would undo it.
    globalThis.Notification = new Proxy(Notification, {
      construct: (Real, [title, options]: [string, NotificationOptions]) => {
        sessionStorage.setItem('notice', `${title} ${options.body}`);
        return new Real(title, options);
      },
    });
  });
});
afterAll(async () => {
  await program?.quit();
  await service?.close();
  screen?.stop();
  // The home is made when the module loads, so it is removed even if the program never started.
  discard(home);
});

interface Case {
  kind: string;
  /** Asked before, in the same conversation. */
  ask?: string;
  say: string;
  /** The buttons to press; none where the action runs by itself. */
  press?: (string | RegExp)[];
  /**
   * Matched against the text content of the whole panel, which joins neighbouring elements without
   * a space. That is why words run together in some patterns.
   */
  shows: RegExp;
  /**
   * Runs once the panel matches; a promise it returns is awaited, so a rejection fails the case.
   */
  effect?: () => unknown;
}

const DONE = /全部操作已完成/;
const cases: Case[] = [
  {
    kind: 'docgen',
    ask: '年收入 30 万，个税多少',
    say: '把结果导出为 Excel',
    shows: /全部操作已完成.*已保存：个人所得税计算结果.xlsx/,
    effect: () => taxExported('个人所得税计算结果.xlsx'),
  },
  {
    kind: 'docgen',
    ask: '年收入 30 万，个税多少',
    say: '把结果导出为 Excel',
    shows: /已保存：个人所得税计算结果 \(2\).xlsx/,
  },
  {
    kind: 'file_write',
    say: '保存备忘：周五前提交年报',
    press: ['写入文件「备忘.docx」到导出文件夹', /^写入文件$/],
    shows: /已保存：备忘.docx/,
    effect: () => expect(existsSync(exported('备忘.docx'))).toBe(true),
  },
  {
    kind: 'app_open',
    say: '打开网址 https://example.com/',
    press: ['打开网址 example.com'],
    shows: DONE,
    effect: () => logged('opened', 'https://example.com/'),
  },
  { kind: 'calculate', say: '计算年收入 20 万的个税', shows: /全年应纳税额¥11,480.00/ },
  {
    kind: 'calculate, then docgen',
    say: '计算年收入 30 万的个税并导出为 Excel',
    shows: /2\/2 步完成.*已保存：个税计算结果.xlsx/,
    effect: () => taxExported('个税计算结果.xlsx'),
  },
  {
    kind: 'file_read',
    say: `读取文件 ${folder}/合同.txt`,
    press: ['读取文件'],
    shows: /违约责任另行约定/,
  },
  {
    kind: 'web_read',
    say: '读取网页 http://127.0.0.1/',
    press: ['读取网页'],
    shows: /✗.*不允许读取本机或内网地址/,
  },
  {
    kind: 'app_read',
    say: '查看行情 http://10.0.0.1/',
    press: ['读取网页 10.0.0.1'],
    shows: /✗.*不允许读取本机或内网地址/,
  },
  { kind: 'accessibility_read', say: '读取千牛的消息', shows: /✗.*仅支持 Windows/ },
  {
    kind: 'dir_scan',
    say: '扫描文件夹',
    press: ['选择文件夹并扫描'],
    shows: /扫描结果：3 个文件.*csv 2/,
  },
  {
    kind: 'batch_analyze',
    say: '批量分析文件夹',
    press: ['选择文件夹并分析'],
    shows: /批量分析：3\/3 完成/,
  },
  {
    kind: 'pipeline',
    say: '合并表格',
    press: ['运行数据管道「多文件合并汇总」'],
    shows: /多文件合并汇总 — 4\/4 步 ✓.*输出文件：📄 数据汇总表/,
    // The order in which the two files are merged is left open. `[^]*` also spans line breaks,
    // which a dot would not.
    effect: () =>
      expect(utils.sheet_to_csv(sheetOf(lastOpened()))).toMatch(
        /华信商贸[^]*远航物流|远航物流[^]*华信商贸/,
      ),
  },
  {
    kind: 'schedule',
    say: '每周一 9 点提醒我对账',
    press: ['创建提醒 每周一 09:00 Kiv 提醒：对账'],
    shows: /定时任务已创建运行中.*0 9 \* \* 1/,
  },
  {
    kind: 'schedule',
    say: '90 天后提醒我续约',
    press: ['创建提醒 90 天后 Kiv 提醒：续约'],
    shows: /定时任务已创建运行中/,
    // 90 days × 86,400,000 ms = 7,776,000,000 ms, more than the 2,147,483,647 a single timer can
    // hold; a longer delay would fire at once. The run count of 0 shows that this did not happen.
    // The job is expected at the front of the list, before the weekly one.
    effect: async () =>
      expect((await jobs())[0]).toMatchObject({ delayMs: 7_776_000_000, runCount: 0 }),
  },
  {
    kind: 'watch',
    say: '监控文件夹',
    press: ['监控文件夹（由你选择）'],
    shows: /文件监控已创建运行中.*客户资料/,
    effect: async () => {
      // A fourth file in the folder, so this case has to stay behind those that count three.
      writeFileSync(join(folder, '新合同.txt'), '新');
      await logged('notices', '文件变化 「新合同.txt」');
    },
  },
  {
    kind: 'clipboard_write',
    say: '复制：收到，马上处理',
    shows: DONE,
    effect: async () => {
      expect(await pasted()).toBe('收到，马上处理');
      await logged('notices', '回答已复制到剪贴板');
    },
  },
  {
    kind: 'notify',
    say: '弹出提示：该休息了',
    shows: DONE,
    // Read from where the proxy of `beforeAll` left it.
    effect: async () =>
      expect(await program.page.evaluate(() => sessionStorage.getItem('notice'))).toBe(
        'Kiv 提示 该休息了',
      ),
  },
  {
    kind: 'system_notify',
    say: '发送系统通知：报表已出',
    shows: DONE,
    effect: () => logged('notices', '报表已出'),
  },
  {
    kind: 'show_copilot_card',
    say: '回复买家：什么时候发货',
    shows: /已完成.*千牛86%客户: 什么时候发货/,
    effect: async () => {
      const { page } = program;
      const waiting = () =>
        page.evaluate(() => globalThis.zideverBridge!.ecommerceCs.pendingReplies());
      // Exactly one reply may be waiting, and its text must be the one on the clipboard. Handing
      // over to a person must then empty the list.
      expect(await waiting()).toMatchObject([{ aiReply: await pasted() }]);
      await page.getByRole('button', { name: '转人工' }).click();
      await until('handed over', async () => (await waiting()).length === 0);
    },
  },
  { kind: 'memory_save', say: '记住：开户行是招商银行', shows: /已记住开户行: 招商银行/ },
  { kind: 'memory_recall', say: '你记住了什么', shows: /用户记忆.*开户行: 招商银行 \(80%\)/ },
  {
    kind: 'offline_hint',
    say: '离线回答：诉讼时效是几年',
    shows: /离线推理 · 内置知识[^]*一般民事权利：3 年/,
  },
  { kind: 'kb_query', say: '查询知识库：年假规定', shows: DONE },
];

test.each(cases)('$kind: $say', async ({ ask, say, press = [], shows, effect }) => {
  const { page } = program;
  // The panel has one name for single actions and another for a chain of them.
  const panel = page.getByRole('region', { name: /^(可执行操作|操作链)$/ });
  // The panel of the case before would satisfy the waiting below too early, so a new conversation
  // clears it. The first case has none to clear.
  if ((await panel.count()) > 0) await page.getByRole('button', { name: '新对话' }).click();
  await panel.waitFor({ state: 'detached' });
  const send = async (text: string) => {
    await page.getByRole('textbox', { name: '输入问题' }).fill(text);
    await page.keyboard.press('Enter');
  };
  if (ask) {
    await send(ask);
    // The sentence that follows refers to this answer, so it has to be there first.
    await page.getByText('没有经过在线专家').waitFor();
  }
  await send(say);
  // The button may be in the panel or in a dialog that asks again. A string matches part of a
  // name, so the confirmation '写入文件' is given as an anchored pattern: as a string it would fit the
  // longer button '写入文件「备忘.docx」到导出文件夹' as well.
  for (const name of press)
    await panel.or(page.getByRole('dialog')).getByRole('button', { name }).click();
  await expect.poll(() => panel.textContent()).toMatch(shows);
  await effect?.();
});

test('the reminder is still there after a restart, and shows when it runs', async () => {
  await program.quit();
  await start();
  const { page } = program;
  await openChat(page);
  // Minute 0, hour 9, weekday 1: the reminder for Mondays at nine, picked out because the one for
  // 90 days is stored too.
  const job = (await jobs()).find(({ cronExpr }) => cronExpr === '0 9 * * 1');
  expect(job?.status).toBe('active');
  // Runs the job now instead of waiting for a Monday.
  await page.evaluate((id) => globalThis.zideverBridge!.scheduler.trigger(id), job!.id);
  await logged('notices', 'Kiv 提醒 对账');
  await page.getByText('Kiv 提醒：对账').waitFor();
});
