/*
 * Keeps the program busy through its own screens for as many minutes as asked and reads its memory
 * about once a minute. A pass of the loop asks one question and waits twelve seconds; ten
 * questions bring a new chat, twenty another solution. The last line compares the final reading
 * with the one at minute five, which leaves out the growth of warming up. The ratio therefore
 * needs a run of at least five minutes.
 */
import { setTimeout as wait } from 'node:timers/promises';
import type { Page } from 'playwright-core';
import { startService } from '#local-service/server.ts';
import { discard, startProgram, startScreen } from '../window.ts';
import { memoryOf } from './memory.ts';
import { openChat, signIn } from '../steps.ts';

// `npx tsx tests/bench/soak.ts [minutes]`: the program in use for an hour. What it holds on to shows as memory that
// keeps growing.

const minutes = Number(process.argv[2] ?? 60);
const solutions = [
  ['律所', '律所智能运营方案'],
  ['财税服务', '财税专业服务解决方案'],
  ['电商品牌', '品牌电商'],
] as const;
const questions = [
  '客户在试用期被口头辞退，月薪 1.2 万，能要多少赔偿？',
  '帮我审一下这份供货合同的违约条款',
  '本月销项 13 万，进项 8 万，要交多少增值税？',
  '品牌这个月 GMV 50 万，佣金 5%，怎么结算？',
  '年收入 30 万，专项扣除 3.6 万，个税多少？',
  '诉讼标的 80 万，诉讼费要交多少？',
];

/** Through the screens, as a person does it: a reload would free what the page holds on to. */
async function choose(page: Page, chip: string, card: string): Promise<void> {
  await page.evaluate(() => {
    location.hash = '#/pick';
  });
  await page.getByRole('button', { name: chip, exact: true }).click();
  await page.getByText(card).first().click();
  const skip = page.getByRole('dialog').getByText(/跳过|跳過/);
  // The dialog may come late or not at all, so it is looked for during about three seconds (20 ×
  // 150 ms) and then done without.
  for (let look = 0; look < 20; look += 1) {
    if (await skip.isVisible()) await skip.click();
    await wait(150);
  }
  await openChat(page);
}

const [screen, service] = await Promise.all([startScreen(), startService()]);
const program = await startProgram({ display: screen.display, service });
const { page } = program;
await signIn(page);
await choose(page, '律所', '律所智能运营方案');

const devTools = await page.context().newCDPSession(page);
/** What is held on to, without what only waits to be collected. */
async function held(): Promise<number> {
  await devTools.send('HeapProfiler.collectGarbage');
  await wait(1000);
  return memoryOf(program.process.pid!);
}

const began = Date.now();
let asked = 0;
let early = 0;
let told = 0;
for (;;) {
  const minute = (Date.now() - began) / 60_000;
  // `told` is the next minute to report. It starts at 0, so the first reading comes before any
  // question.
  if (minute >= told) {
    const megabytes = await held();
    if (told === 5) early = megabytes;
    console.log(`${told} min, ${asked} questions: ${megabytes.toFixed(0)} MB`);
    told += 1;
  }
  if (minute >= minutes) break;
  const box = page.getByPlaceholder(/输入问题/);
  await box.fill(questions[asked % questions.length]!);
  await page.keyboard.press('Enter');
  asked += 1;
  await wait(12_000);
  if (asked % 10 === 0) {
    await page.getByRole('button', { name: '新对话' }).first().click();
  }
  if (asked % 20 === 0) {
    // At 20 questions this takes entry 1, at 40 entry 2, at 60 entry 0 again; entry 0 was already
    // chosen before the loop.
    const [chip, card] = solutions[(asked / 20) % solutions.length]!;
    await choose(page, chip, card);
  }
}
const last = await held();
console.log(
  `after 5 min ${early.toFixed(0)} MB, at the end ${last.toFixed(0)} MB: ratio ${(last / early).toFixed(2)}`,
);
await program.quit();
await service.close();
screen.stop();
discard(program.home);
process.exit(0);
