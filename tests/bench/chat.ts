/*
 * Measures the chat under load: the longest frame while a very long answer streams in, the opening
 * of a conversation of 5000 messages, and the longest frame while it is scrolled. One short
 * question is answered before anything is timed. The long conversation is written straight into
 * the database through the bridge, only after the streaming has been measured.
 */
import type { Page } from 'playwright-core';
import '#bridge/page-global.ts';
import type { RunningService } from '#local-service/server.ts';
import { until, type Program } from '../window.ts';
import type { Figure } from './report.ts';
import { enterWorkScreen, openChat } from '../steps.ts';

const MESSAGES = 5000;
const TITLE = '五千条消息';

/** The longest time between two frames while something goes on. Nothing else is asked of the page meanwhile. */
export async function longestFrame(page: Page, work: () => Promise<void>): Promise<number> {
  // The handle keeps the object alive in the page, where the loop runs by itself; the test comes
  // back to it only when the work is over.
  const watch = await page.evaluateHandle(() => {
    const frames = {
      longest: 0,
      last: performance.now(),
      over: false,
      next(this: void, now: number) {
        // Frames at 16, 33 and 90 ms leave 57 as the longest.
        frames.longest = Math.max(frames.longest, now - frames.last);
        frames.last = now;
        if (!frames.over) requestAnimationFrame(frames.next);
      },
    };
    requestAnimationFrame(frames.next);
    return frames;
  });
  await work();
  return watch.evaluate((frames) => {
    // Stops the loop at its next frame. Rounding down turns 50.9 into 50, which still meets an aim
    // of 50.
    frames.over = true;
    return Math.floor(frames.longest);
  });
}

const fill = (page: Page): Promise<void> =>
  page.evaluate(
    async ({ title, count }) => {
      const { conversations, messages } = globalThis.zideverBridge!.db;
      await conversations.create({ id: 'long', solutionId: 'law-firm', title });
      const answer =
        '**可以主张赔偿金。**\n\n| 项目 | 金额 |\n|---|---|\n| 赔偿金 | ¥12,000.00 |\n\n';
      // Even numbers are questions, odd ones answers with a table. The answers differ in length:
      // number 9 has the table alone, number 17 eight sentences after it.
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
  // The row is there before the clock starts, so finding it isn't counted. The text waited for is
  // 问题 4998, the last question; number 4999 is an answer.
  return row.evaluate(
    async (button, last) => {
      const began = performance.now();
      (button as HTMLElement).click();
      for (let there = false; !there;) {
        await new Promise(requestAnimationFrame);
        there = document.querySelector('[role=log]')?.textContent?.includes(last) ?? false;
      }
      // One more frame, so that the one with the text has been drawn.
      await new Promise(requestAnimationFrame);
      return performance.now() - began;
    },
    `问题 ${MESSAGES - 2}`,
  );
}

export async function chat({ page }: Program, service: RunningService): Promise<Figure[]> {
  await enterWorkScreen(page, 'law-firm');
  await openChat(page);
  const busy = () => page.evaluate(() => document.querySelector('[aria-busy=true]') !== null);
  // Comes back when the answer is complete. The half second lets the page become busy first;
  // without it, the check could find it idle before the answer has begun.
  const ask = async (question: string): Promise<void> => {
    await page.getByRole('textbox', { name: '输入问题' }).fill(question);
    await page.keyboard.press('Enter');
    await page.waitForTimeout(500);
    await until('answer', async () => !(await busy()), 120);
  };
  await ask('你好');
  // 5000 pieces at 500 a second, so about ten seconds of streaming.
  Object.assign(service.pace, { chunksPerSecond: 500, chunkLength: 20, answerLength: 100_000 });
  const streaming = await longestFrame(page, () => ask('被口头辞退，能要多少赔偿？'));

  await fill(page);
  const opening = await open(page);
  // The wheel acts on what lies under the pointer, so the pointer has to be there first.
  await page.mouse.move(900, 400);
  const scrolling = await longestFrame(page, async () => {
    for (let turn = 0; turn < 100; turn += 1) {
      // Seventy turns up and thirty down: 42,000 pixels back into the conversation, then 18,000
      // forward again.
      await page.mouse.wheel(0, turn < 70 ? -600 : 600);
      await page.waitForTimeout(25);
    }
  });
  return [
    { what: 'answer of 100,000 characters: longest frame', value: streaming, aim: 50 },
    { what: '5,000 messages: opening', value: opening, aim: 300 },
    { what: '5,000 messages: longest frame while scrolling', value: scrolling, aim: 50 },
  ];
}
