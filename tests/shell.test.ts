/*
 * Checks one running program where it meets the system: its page and bridge, files, printing,
 * links and a second start. The tests share the window opened in `beforeAll`, and a script in the
 * place of `xdg-open` adds each address it is given to `opened.txt` as a line. The test that
 * closes the program has to stay last, since the others need it running.
 */
import { existsSync, mkdirSync, readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { afterAll, beforeAll, expect, test } from 'vitest';
import '#bridge/page-global.ts';
import { startService, type RunningService } from '#local-service/server.ts';
import { copiedText } from '#main/support/pdf/testing/copied-text.ts';
import { standIn } from './stand-in.ts';
import { discard, newHome, startProgram, startScreen, until, type Program } from './window.ts';

const home = newHome();
/** What the system's own browser was asked for. */
const opened = join(home, 'opened.txt');

let screen: Awaited<ReturnType<typeof startScreen>>;
let service: RunningService;
let program: Program;

beforeAll(async () => {
  [screen, service] = await Promise.all([startScreen(), startService()]);
  program = await startProgram({
    display: screen.display,
    service,
    home,
    env: standIn(home, 'xdg-open', `echo "$1" >> "${opened}"`),
  });
});
afterAll(async () => {
  await program?.quit();
  await service?.close();
  screen?.stop();
  discard(home);
});

test('the window shows the page under its own origin, with the bridge and the policy in force', async () => {
  const { page } = program;
  // Waits until something has been rendered into the root, so the facts are not read from an empty
  // page.
  await page.waitForSelector('#root > *');
  const facts = await page.evaluate(async () => {
    const info = await globalThis.zideverBridge!.getAppInfo();
    const foreign = await fetch('https://elsewhere.invalid/').catch(() => 'refused');
    return {
      name: info.name,
      title: document.title,
      secure: isSecureContext,
      agent: navigator.userAgent,
      foreign,
    };
  });
  expect(facts).toMatchObject({
    name: 'Kiv Zidever',
    title: 'Kiv Zidever — AI 专业服务',
    secure: true,
    foreign: 'refused',
  });
  expect(facts.agent).toMatch(/^Mozilla\/5\.0 \(Windows NT 10\.0.*KivZidever\/\d/);
});

test('bytes cross the bridge whole, small and large ones', async () => {
  const folder = join(program.home, 'Documents', 'Kiv Zidever');
  mkdirSync(folder, { recursive: true });
  const file = join(folder, 'bytes.bin');
  const size = 3_000_000;
  // 251 is prime, so the pattern never lines up with blocks of a power of two: the byte at 65536
  // is 25, not 0. A lost or swapped block would therefore show in the comparison.
  writeFileSync(file, Buffer.from(Array.from({ length: size }, (_, at) => at % 251)));
  const copied = await program.page.evaluate(
    async ([from, to]) => {
      const bridge = globalThis.zideverBridge!;
      const read = await bridge.readFileBase64(from!);
      // The reason is returned in place of 'copied', so a failed assertion prints it.
      if (!read.success) return read.error;
      // The folder `deep` does not exist yet; the write has to create it.
      const written = await bridge.writeFile(to!, read.data);
      return written.success ? 'copied' : written.error;
    },
    [file, join(folder, 'deep', 'copy.bin')],
  );
  expect(copied).toBe('copied');
  expect(readFileSync(join(folder, 'deep', 'copy.bin')).equals(readFileSync(file))).toBe(true);
});

test('a large answer comes whole; other channels pass it, its own keeps the order', async () => {
  const lengths = [200_000, 600_000];
  const came = await program.page.evaluate(async (sizes) => {
    const { conversations, messages } = globalThis.zideverBridge!.db;
    await conversations.create({ id: 'large', solutionId: 'law-firm', title: '长文' });
    for (const size of sizes) {
      const content = '合'.repeat(size);
      await messages.add({ id: `m${size}`, conversationId: 'large', role: 'user', content });
    }
    const answers: unknown[] = [];
    // Answers are noted as they arrive. The list of `none` is empty and quick, but shares its
    // channel with the long one asked before it and must wait its turn; the list of conversations
    // uses another channel and may overtake both.
    await Promise.all([
      ...['large', 'none'].map(async (id) => {
        const rows = await messages.list(id);
        // Counts the characters that came: 200,000 of them split into 200,001 pieces, less one. A
        // cut or damaged answer gives another number.
        answers.push(rows.map(({ content }) => content.split('合').length - 1));
      }),
      conversations.list('none').then(() => answers.push('other')),
    ]);
    return answers;
  }, lengths);
  expect(came).toEqual(['other', lengths, []]);
});

test('the service answers the page without permission headers of its own, streamed', async () => {
  const status = await program.page.evaluate(async () => {
    // Headers like these make a browser ask the other origin for leave before the request itself,
    // so the 200 shows that this step was passed as well.
    const answer = await fetch(`${globalThis.zideverService}/api/health`, {
      headers: { Authorization: 'Bearer x', 'X-Device-ID': 'y' },
    });
    return answer.status;
  });
  expect(status).toBe(200);
});

test('links and new windows go to the system, our window stays', async () => {
  const { page, browser } = program;
  const before = page.url();
  await page.evaluate(() => {
    const link = document.createElement('a');
    Object.assign(link, { id: 'out', href: 'https://example.com/link', textContent: '外部链接' });
    // Pinned to the top left corner above everything else, so that no part of the page catches the
    // clicks.
    link.style.cssText = 'position: fixed; inset: 0 auto auto 0; z-index: 9999';
    document.body.append(link);
    window.open('https://example.com/script');
    // An address of our own page: it must neither reach the system's browser nor open a second
    // window, so it is absent from the list below.
    window.open('/index.html#/inside');
    location.href = 'https://example.com/left';
  });
  await page.click('#out', { modifiers: ['Control'] });
  await page.click('#out', { button: 'middle' });
  // The two clicks before ask for a new window by key and by button; now the link itself does, and
  // a plain click is enough. That makes three entries for the same address.
  await page.evaluate(() => document.getElementById('out')?.setAttribute('target', '_blank'));
  await page.click('#out');
  // Five lines, each with its line break, split into six pieces, the last one empty. Sorted
  // afterwards, as the calls may finish in any order.
  await until('asked for', () => readFileSync(opened, 'utf8').split('\n').length > 5);
  expect(readFileSync(opened, 'utf8').trim().split('\n').toSorted()).toEqual([
    'https://example.com/left',
    'https://example.com/link',
    'https://example.com/link',
    'https://example.com/link',
    'https://example.com/script',
  ]);
  expect(page.url()).toBe(before);
  expect(browser.contexts().flatMap((context) => context.pages())).toHaveLength(1);
});

test('a refused file names itself in the answer', async () => {
  const answer = await program.page.evaluate(() =>
    globalThis.zideverBridge!.readFileBase64('/etc/passwd'),
  );
  // The call resolves with the refusal instead of throwing, and the message gives the bare file
  // name without its folder.
  expect(answer).toEqual({ success: false, error: '路径不在允许的读取目录中: passwd' });
});

test('a page can be printed, and copied as it was written; scripts in it do not run', async () => {
  const pdf = await program.page.evaluate(() =>
    globalThis.zideverBridge!.printToPDF(
      '<h1>见长风〔2026〕3～5 号</h1><script>document.body.remove()</script>',
    ),
  );
  // Had the script run, the body and its heading would be gone. A failed print makes the left side
  // `false`, which never equals the text.
  expect(pdf.success && (await copiedText(Buffer.from(pdf.data, 'base64')))).toBe(
    '见长风〔2026〕3～5 号',
  );
});

test('a second start hands its link to the running program and leaves', async () => {
  // Registered before the second start, or the link could arrive with nobody listening. The title
  // carries the code out of the page to where the test can poll it.
  await program.page.evaluate(() => {
    globalThis.zideverBridge!.onReferralCode(({ code }) => {
      document.title = `ref ${code}`;
    });
  });
  const code = await program.startAgain('kiv-zidever://auth?ref=spring_26');
  expect(code).toBe(0);
  await until('referral', async () => (await program.page.title()) === 'ref spring_26');
});

test('closing the window ends the program in order and leaves nothing behind', async () => {
  const lock = join(program.home, '.config', 'Kiv Zidever', '.kiv-running.lock');
  // Seen here first, so that its absence after the end means it was removed.
  expect(existsSync(lock)).toBe(true);
  await program.page.evaluate(() => globalThis.zideverBridge!.close());
  await until('end', () => program.process.exitCode !== null);
  // The wait above takes any exit code; an orderly end is 0.
  expect(program.process.exitCode).toBe(0);
  expect(existsSync(lock)).toBe(false);
  expect(program.output()).toContain('[Quit] Cleanup done');
});
