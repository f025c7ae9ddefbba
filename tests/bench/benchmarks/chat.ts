/*
 * Measures the chat in one signed-in session: the longest frame while a very long answer streams
 * in, then opening and scrolling a conversation of 5,000 messages, then switching tabs. The order
 * matters, since the tabs are found in the work screen that the first steps have opened, and
 * scrolling needs the long conversation on screen. Messages are stored through the page's bridge,
 * not typed.
 */
import type { Page } from 'playwright-core';
import '#bridge/page-global.ts';
import type { RunningService } from '#local-service/server.ts';
import { until, type Program } from '../../window.ts';
import { longestFrame, scrollAbout } from '../frames.ts';
import { median, type Figure } from '../report.ts';
import { enterWorkScreen, openChat, signIn } from '../../steps.ts';

const MESSAGES = 5000;
const TITLE = '五千条消息';

const fill = (page: Page): Promise<void> =>
  page.evaluate(
    async ({ title, count }) => {
      const { conversations, messages } = globalThis.zideverBridge!.db;
      await conversations.create({ id: 'long', solutionId: 'law-firm', title });
      const answer =
        '**可以主张赔偿金。**\n\n| 项目 | 金额 |\n|---|---|\n| 赔偿金 | ¥12,000.00 |\n\n';
      // Even numbers are questions, odd ones answers whose last sentence is repeated 0 to 8 times,
      // so that the rows differ in height. Message 17 has it 8 times, message 9 not at all.
      const rows = Array.from({ length: count }, (_, index) =>
        messages.add({
          id: `long-${index}`,
          conversationId: 'long',
          role: index % 2 ? 'assistant' : 'user',
          content:
            index % 2 ? answer + '按半个月工资计一个 N。'.repeat(index % 9) : `问题 ${index}`,
        }),
      );
      await Promise.all(rows);
    },
    { title: TITLE, count: MESSAGES },
  );

/** From the press to the frame that shows the last message. */
async function open(page: Page): Promise<number> {
  await page.getByRole('button', { name: '对话记录' }).click();
  const row = page.getByRole('button', { name: TITLE }).first();
  await row.waitFor();
  return row.evaluate(
    async (button, last) => {
      // The clock starts inside the page, after the row has been found, so only the opening
      // counts. It looks for '问题 4998': 4999 is an answer and carries no number.
      const began = performance.now();
      (button as HTMLElement).click();
      for (let there = false; !there;) {
        await new Promise(requestAnimationFrame);
        there = document.querySelector('[role=log]')?.textContent?.includes(last) ?? false;
      }
      // A frame callback runs before its frame is painted, so the next one marks the moment the
      // message has been drawn.
      await new Promise(requestAnimationFrame);
      return performance.now() - began;
    },
    `问题 ${MESSAGES - 2}`,
  );
}

/** From the press on a tab to the frame after it, once each panel has been loaded. In the work screen. */
const tabs = (page: Page) =>
  page.evaluate(async () => {
    const buttons = [...document.querySelectorAll<HTMLElement>('nav button')].filter((button) =>
      ['AI 对话', '计算工具'].includes(button.textContent.trim()),
    );
    const times: number[] = [];
    // The two tabs take turns. The first four presses load each panel and are dropped, which
    // leaves 20 times; the pause between presses isn't counted.
    for (let turn = 0; turn < 24; turn += 1) {
      const began = performance.now();
      buttons[turn % buttons.length]?.click();
      await new Promise(requestAnimationFrame);
      await new Promise(requestAnimationFrame);
      times.push(performance.now() - began);
      await new Promise((next) => setTimeout(next, 100));
    }
    // With fewer than two tabs found no press would switch anything, so there are no times to
    // report.
    return buttons.length > 1 ? times.slice(4) : [];
  });

export async function chat({ page }: Program, service: RunningService): Promise<Figure[]> {
  await signIn(page);
  await enterWorkScreen(page, 'law-firm');
  await openChat(page);
  const busy = () => page.evaluate(() => document.querySelector('[aria-busy=true]') !== null);
  const ask = async (question: string): Promise<void> => {
    await page.getByRole('textbox', { name: '输入问题' }).fill(question);
    await page.keyboard.press('Enter');
    // Gives the answer time to begin. Asked at once, the page might not be busy yet, and the wait
    // below would end before the answer had started.
    await page.waitForTimeout(500);
    await until('answer', async () => !(await busy()), 120);
  };
  // A first short answer, outside the measurement, takes the cost of first use.
  await ask('你好');
  // Changes the pace of the service while it runs: 100,000 characters in pieces of 20 are 5,000
  // pieces, and at 500 a second they stream for about ten seconds.
  Object.assign(service.pace, { chunksPerSecond: 500, chunkLength: 20, answerLength: 100_000 });
  const streaming = await longestFrame(page, () => ask('被口头辞退，能要多少赔偿？'));

  await fill(page);
  const opening = await open(page);
  await page.mouse.move(900, 400);
  const scrolling = await longestFrame(page, () => scrollAbout(page, -600));
  return [
    { what: 'answer of 100,000 characters: longest frame', value: streaming, aim: 50 },
    { what: '5,000 messages: opening', value: opening, aim: 300 },
    { what: '5,000 messages: longest frame while scrolling', value: scrolling, aim: 50 },
    { what: 'another tab, median', value: median(await tabs(page)), aim: 100 },
  ];
}
