/*
 * Runs a two-step workflow in the real window while the service's streams are made to fail or
 * stall. The tests set these faults directly on the service, which runs in their own process, and
 * read results from the page and through its bridge. The second test builds on what the first
 * leaves behind, so their order counts.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import { startService, type RunningService } from '#local-service/server.ts';
import { enterWorkScreen, signIn } from './steps.ts';
import { discard, newHome, startProgram, startScreen, until, type Program } from './window.ts';

let screen: Awaited<ReturnType<typeof startScreen>>;
let service: RunningService;
let program: Program;
const home = newHome();

const button = (name: string) => program.page.getByRole('button', { name, exact: true }).first();

async function run(request: string): Promise<void> {
  await program.page.getByRole('textbox').fill(request);
  await button('启动流程 — 2 步').click();
}

/**
 * The inner function runs in the page and can't use this file's variables. Without a report it
 * gives undefined, which `until` takes as not there yet.
 */
const booked = () =>
  program.page.evaluate(
    async () => (await globalThis.zideverBridge!.miner.costBenefitReport('law-firm'))?.taskCount,
  );

/** The latest conversation: its title, and the beginnings of its messages. */
const latest = () =>
  program.page.evaluate(async () => {
    const { conversations, messages } = globalThis.zideverBridge!.db;
    const [row] = await conversations.list('law-firm');
    const said = row ? await messages.list(row.id) : [];
    return [row?.title, ...said.map(({ content }) => content.slice(0, 10))].join('\n');
  });

beforeAll(async () => {
  const pace = { chunksPerSecond: 400, chunkLength: 1000 };
  [screen, service] = await Promise.all([startScreen(), startService({ pace })]);
  program = await startProgram({ display: screen.display, service, home });
  await signIn(program.page);
  await enterWorkScreen(program.page, 'law-firm');
});
afterAll(async () => {
  await program?.quit();
  await service?.close();
  screen?.stop();
  discard(home);
});

test('a run outlasts an expired token and a connection that breaks, and asks for no step twice', async () => {
  const { page } = program;
  const asked: unknown[] = [];
  page.on('request', (request) => {
    if (request.method() === 'POST' && request.url().endsWith('/ask'))
      asked.push(request.postDataJSON());
  });
  // Both faults must be set before the run starts. With some 700 characters in the first step, a
  // break at 750 falls in the second, when there is already a result to lose.
  service.faults.add({ match: '*/stream', do: 'expire' });
  // The first step is some 700 characters of events.
  service.faults.add({ match: '*/stream', do: 'drop', after: 750 });
  await button('计费结算流程').click();
  await run('三月的律师费');
  await page.getByText(/^已完成 · /).waitFor();
  // The lists must match in length too, so a request sent twice fails here.
  expect(asked).toMatchObject([
    { query: expect.stringContaining('[上一步分析结果]\n## 工时与工作量统计') },
  ]);
  await page
    .getByRole('region', { name: '报告正文' })
    .getByRole('heading', { name: '工时与工作量统计' })
    .waitFor();
  // `until` passes over undefined and 0, so a run booked twice at once would show as 2.
  expect(await until('the record', booked)).toBe(1);
  await expect.poll(latest).toBe('三月的律师费 · 计费结算流程\n三月的律师费\n## 工时与工作量统');
});

test('work under way is found again after a look at other tabs and screens', async () => {
  const { page } = program;
  await button('Design Engine').click();
  const design = page.getByLabel('Markdown 内容');
  await design.fill('写了一半');
  await page.getByRole('button', { name: /— 返回/ }).click();
  await button('再次执行').click();
  // Holds the stream for 2 seconds in the second step, to keep the run open while other screens
  // are visited.
  service.faults.add({ match: '*/stream', do: 'wait', after: 750, seconds: 2 });
  await run('四月的律师费');
  await page.getByText(/^1\/2 完成/).waitFor();
  await button('审批').click();
  await page.getByText('实时', { exact: true }).waitFor();
  await page.getByText('发送律师函').waitFor();
  await button('设置').click();
  await button('返回上一页').click();
  await button('Design Engine').click();
  expect(await design.inputValue()).toBe('写了一半');
  // The name includes the finished state, so this click also waits for the run to end.
  await page.getByRole('button', { name: '计费结算流程：已完成' }).click();
  await page.getByText(/^已完成 · /).waitFor();
  // One from the first test and one from this.
  expect(await booked()).toBe(2);
});
