/*
 * Drives the whole program through its chat screen, against a local service whose pace and faults
 * the tests set. One home serves them all, so conversations pile up and the order of the tests
 * counts. Checks compare two views: `messages` reads what the screen shows, `stored` what the
 * database holds. `start` replaces `program` after a restart, which is why the helpers look it up
 * at the time of the call.
 */
import { afterAll, afterEach, beforeAll, expect, test } from 'vitest';
import '#bridge/page-global.ts';
import { startService, type RunningService } from '#local-service/server.ts';
import { discard, newHome, startProgram, startScreen, until, type Program } from './window.ts';
import { enterWorkScreen, openChat, signIn } from './steps.ts';

let screen: Awaited<ReturnType<typeof startScreen>>;
let service: RunningService;
let program: Program;
const home = newHome();

const start = async () => {
  program = await startProgram({ display: screen.display, service, home });
};
const composer = () => program.page.getByRole('textbox', { name: '输入问题' });
/**
 * The send button is there again once no answer is running, so waiting for it means waiting for
 * the end of the answer.
 */
const free = () => program.page.getByRole('button', { name: 'send message' }).waitFor();
const button = (name: string | RegExp) => program.page.getByRole('button', { name }).first();
const ask = async (question: string) => {
  await composer().fill(question);
  await program.page.keyboard.press('Enter');
};
/** What is on the screen, message by message. */
const messages = () =>
  program.page.evaluate(() =>
    [...(document.querySelector('[role=log] [aria-live]')?.children ?? [])].map(
      ({ textContent }) => textContent,
    ),
  );
/**
 * The roles of the messages, conversation by conversation. The tests rely on the latest
 * conversation coming first.
 */
const stored = () =>
  program.page.evaluate(async () => {
    const { conversations, messages: saved } = globalThis.zideverBridge!.db;
    const rows = await conversations.list('law-firm');
    return Promise.all(rows.map(async ({ id }) => (await saved.list(id)).map(({ role }) => role)));
  });
/** As it is painted: the program moves the view after the text has grown, before the user sees either. */
const distanceFromEnd = () =>
  program.page.evaluate(
    () =>
      new Promise<number>((resolve) => {
        const region = document.querySelector('[role=log]')!;
        // Observing brings a first callback even without a change of size, after layout and before
        // painting. Disconnecting there makes it a single measurement.
        const painted = new ResizeObserver(() => {
          painted.disconnect();
          const { scrollHeight, scrollTop, clientHeight } = region;
          resolve(Math.round(scrollHeight - scrollTop - clientHeight));
        });
        painted.observe(region);
      }),
  );

const PACE = { chunksPerSecond: 120, chunkLength: 5, answerLength: 0 };
const QUESTION = '工作三年半被口头辞退，月薪 9000，能赔多少？';

beforeAll(async () => {
  [screen, service] = await Promise.all([startScreen(), startService({ pace: PACE })]);
  await start();
  const { page } = program;
  await signIn(page);
  await enterWorkScreen(page, 'law-firm');
  await openChat(page);
});
afterEach(() => {
  // The service outlives the single test, so a fault or a slower pace left behind would reach the
  // next one.
  service.faults.clear();
  Object.assign(service.pace, PACE);
});
afterAll(async () => {
  await program?.quit();
  await service?.close();
  screen?.stop();
  discard(home);
});

test('a question is answered by several experts, also behind another tab, and found again after a restart', async () => {
  const { page } = program;
  await ask(QUESTION);
  await page.getByText('AI 专家协作中').waitFor();
  await composer().fill('下一个问题');
  await page.getByRole('tab', { name: '文档' }).click();
  // The field has to be gone from the page first; otherwise the check of its text below wouldn't
  // show that the draft survives being taken down.
  await composer().waitFor({ state: 'detached' });
  await page.getByRole('tab', { name: 'AI 对话' }).click();
  await page.getByText('AI 专家协作完成').waitFor();
  await free();
  await page.getByText('确定 94%').waitFor();
  expect(await composer().inputValue()).toBe('下一个问题');
  expect(await distanceFromEnd()).toBe(0);

  await program.quit();
  await start();
  await openChat(program.page);
  await until('what was typed', async () => (await composer().inputValue()) === '下一个问题');
  await button('对话记录').click();
  await button(/^工作三年半/).click();
  await button(/中华人民共和国劳动合同法/).waitFor();
  // ¥72,000.00 is 9,000 × 4 × 2: three and a half years count as four months' pay, doubled for an
  // unlawful dismissal.
  expect(await messages()).toMatchObject([QUESTION, expect.stringContaining('¥72,000.00')]);
  expect(await stored()).toEqual([['user', 'assistant']]);
});

const restart = async (): Promise<void> => {
  // The next start uses the same home, so the old process has to be gone.
  await until('the end', () => program.process.exitCode !== null);
  await start();
};

test.each([
  [
    'closing the window',
    async () => {
      // The page goes away during this call, which may then fail; what counts is the end of the
      // process, awaited next.
      await program.page.evaluate(() => globalThis.zideverBridge!.close()).catch(() => {});
      await restart();
    },
  ],
  [
    'shutting the computer down',
    async () => {
      await program.quit();
      await restart();
    },
  ],
  ['loading the page anew', () => program.page.evaluate(() => location.reload())],
])('%s in the middle of an answer keeps what there is of it', async (_how, leave) => {
  // A sixth of the usual 120 leaves time to interrupt the answer between its first mention of the
  // law and its end.
  Object.assign(service.pace, { chunksPerSecond: 20 });
  await ask(QUESTION);
  await until('half an answer', async () => (await messages()).at(-1)?.includes('《劳动合同法》'));
  await leave();
  await openChat(program.page);
  // The last two roles are enough: the question and the part of an answer that was kept.
  expect((await stored())[0]?.slice(-2)).toEqual(['user', 'assistant']);
  await button('对话记录').click();
  await button(/^工作三年半/).click();
  await program.page.getByText('（回答未完成：程序中途关闭）').last().waitFor();
  // Leaves the reopened conversation, so that the next case begins in one of its own.
  await button('新对话').click();
});

test('the end stays in view while an answer grows, unless the user reads further up', async () => {
  const { page } = program;
  Object.assign(service.pace, { answerLength: 6000, chunkLength: 20 });
  await ask(QUESTION);
  await until('a long answer', async () => ((await messages()).at(-1)?.length ?? 0) > 2000);
  // Not 0 as after an answer, because text keeps arriving while this is measured.
  expect(await distanceFromEnd()).toBeLessThan(60);
  await page.mouse.move(900, 400);
  await page.mouse.wheel(0, -300);
  const top = () => page.evaluate(() => document.querySelector('[role=log]')!.scrollTop);
  await until('further up', async () => (await distanceFromEnd()) > 200);
  // Scrolling may go on for a while after the wheel. A position that is the same three frames
  // later counts as at rest.
  await until('the scrolling to end', async () => {
    const before = await top();
    for (let frame = 0; frame < 3; frame += 1)
      await page.evaluate(() => new Promise(requestAnimationFrame));
    return (await top()) === before;
  });
  const reading = await top();
  const distance = await distanceFromEnd();
  const ended = () => page.getByRole('button', { name: 'send message' }).isVisible();
  // Either the text below has grown by 100 pixels more or the answer is over. In both cases the
  // view must not have moved from `reading`.
  await until(
    'more of the answer',
    async () => (await distanceFromEnd()) > distance + 100 || ended(),
  );
  expect(await top()).toBe(reading);
  // The end moves on while the answer grows, so one turn of the wheel might not reach it.
  await until('the end', async () => {
    await page.mouse.wheel(0, 5000);
    return (await distanceFromEnd()) < 60;
  });
  await free();
  await until('the end of all', async () => (await distanceFromEnd()) === 0);

  // A list of actions gives way to their result, within one frame or two.
  await page.waitForTimeout(500);
  await page.evaluate(async () => {
    const answer = document.querySelector<HTMLElement>('[role=log] [aria-live] > :last-child')!;
    // Hiding the last message makes the content shorter, and reading its box forces a layout, so
    // the browser pulls the scroll position back. The message returns within the same frame in the
    // first pass and one frame later in the second. The view must be at the end after both.
    for (const frames of [0, 1]) {
      answer.style.display = 'none';
      answer.parentElement!.getBoundingClientRect();
      if (frames > 0) await new Promise(requestAnimationFrame);
      answer.style.display = '';
      for (let frame = 0; frame < 3; frame += 1) await new Promise(requestAnimationFrame);
    }
  });
  expect(await distanceFromEnd()).toBe(0);

  // A window that is busy drawing when the wheel turns moves the view late, and leaves it there.
  await page.evaluate(() => {
    const draw = () => {
      document.querySelector('[role=log] [aria-live] > :last-child')!.toggleAttribute('data-drawn');
      // Keeps the page's thread busy for 400 ms. With `once` only the first wheel event is held up
      // like this.
      for (const end = performance.now() + 400; performance.now() < end;);
    };
    document.addEventListener('wheel', draw, { once: true });
  });
  await page.mouse.wheel(0, -1500);
  // What was never in view may turn out to be less high than it was taken for.
  await until('further up', async () => (await distanceFromEnd()) > 300);

  // Who asks from there sees the question.
  await ask(QUESTION);
  await free();
  await until('the end again', async () => (await distanceFromEnd()) === 0);
});

test('toasts stand above the field for questions, however high it has grown', async () => {
  const { page } = program;
  const place = () =>
    page.evaluate(() => {
      // The distance from the lower edge of the toasts to the upper edge of the field. It has to
      // be the same 8 pixels for one line and for four, so the toasts must follow the field as it
      // grows.
      const field = document.querySelector('[data-home]')!.parentElement!.parentElement!;
      const toasts = document.querySelector('[aria-live][aria-relevant="additions removals"]')!;
      return field.getBoundingClientRect().top - toasts.getBoundingClientRect().bottom;
    });
  for (const text of ['一', '一\n二\n三\n四']) {
    await composer().fill(text);
    expect(await place()).toBe(8);
  }
  // Drafts are kept, so the text would otherwise still stand there in the next test.
  await composer().fill('');
});

test('an answer that breaks off comes whole by another way, and once', async () => {
  await button('新对话').click();
  service.faults.add({ match: '/ws/legal/chat', do: 'drop', after: 150 });
  await ask(QUESTION);
  await free();
  const [question, answer, ...more] = await messages();
  // `more` being empty shows that the second way added no further message beside the broken one.
  expect([question, more]).toEqual([QUESTION, []]);
  // Two parts mean that the sentence occurs exactly once: missing would give one part, repeated
  // three.
  expect(answer?.split('违法解除的赔偿金是')).toHaveLength(2);
  expect(answer).toContain('演示数据');
  expect((await stored())[0]).toEqual(['user', 'assistant']);
});

test('a service that never answers holds nobody up', async () => {
  await button('新对话').click();
  service.faults.add({ match: '/ws/legal/chat', do: 'hang' });
  await ask(QUESTION);
  await composer().fill('诉讼费怎么算？标的 50 万');
  await program.page.keyboard.press('Enter');
  // Enter does not send while the first question is still waiting, and the text stays in the
  // field.
  expect(await composer().inputValue()).toBe('诉讼费怎么算？标的 50 万');
  await button('新对话').click();
  // The new chat has taken over the draft and the focus, so the same key now sends it.
  await program.page.keyboard.press('Enter');
  await free();
  // ¥8,800.00 for 500,000 adds up by brackets: 50 + 90,000 × 2.5% + 100,000 × 2% + 300,000 × 1.5%.
  expect(await messages()).toMatchObject(
    [/诉讼费/, /¥8,800\.00/].map((text) => expect.stringMatching(text)),
  );
  // The conversation left hanging keeps its question and gets no empty answer.
  expect((await stored()).slice(0, 2)).toEqual([['user', 'assistant'], ['user']]);
});
