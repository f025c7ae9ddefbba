/*
 * Tests the knowledge base panel through its drop zone, radio cards and upload list, against a
 * stubbed service. Deferred answers hold an upload open, so that a test can change the choice or
 * the user while other files wait. The cases cover the order and target of uploads, token renewal,
 * a change of user, and refreshes that fail or come back empty.
 */
import { act } from 'react';
import { expect, test } from 'vitest';
import { useAuthStore } from '#page/service/sign-in/auth-store.ts';
import { eventually, press, shown } from '#page/testing/mount.tsx';
import { openPanel, settled } from '#page/testing/open-panel.tsx';
import { deferred, refusal, stubService, type SentRequest } from '#page/testing/stub-service.ts';

const UPLOAD = 'POST /admin/knowledge/upload/*';

/**
 * Drops files on the zone, which is found by its text. The `act` lets React handle the event
 * before the test goes on.
 */
const drop = (...names: string[]) =>
  act(async () => {
    const zone = [...document.querySelectorAll('button')].find((one) =>
      one.textContent.includes('拖拽'),
    )!;
    // 1,600 bytes are about 1.56 KB, which the list rounds to the '2 KB' expected below.
    const files = names.map((name) => new File(['x'.repeat(1600)], name));
    // A plain Event has no `dataTransfer`, so the files are attached by hand.
    zone.dispatchEvent(
      Object.assign(new Event('drop', { bubbles: true }), { dataTransfer: { files } }),
    );
  });
/**
 * Waits for the mark of a running upload to disappear, so call it only after the held answer is
 * resolved.
 */
const uploaded = () =>
  eventually(() => expect(document.querySelector('[aria-label=上传中]')).toBeNull());
const items = () =>
  [...document.querySelectorAll('[aria-label=上传列表] li')].map((item) => item.textContent);
/**
 * Reads the file name from the form data, which lets a stub answer each file differently.
 */
const nameOf = ({ body }: SentRequest) => ((body as FormData).get('file') as File).name;

test('files go one at a time to the base that was chosen for them, and those that arrive are counted', async () => {
  const lookAway = await openPanel('knowledge-base');
  const first = deferred();
  // Files not named here get undefined as their answer, which counts as a success: c.txt arrives
  // without an error.
  const answers: Record<string, unknown> = {
    'a.pdf': first.promise,
    'b.exe': refusal(415, '不支持的文件类型'),
    'd.md': new Response('<html>', { status: 502 }),
  };
  const sent = stubService({ [UPLOAD]: (request) => answers[nameOf(request)] });
  await drop('a.pdf', 'b.exe', 'c.txt');
  // The choice changes while a.pdf is still held and two files wait. Those two must keep the base
  // they were dropped for.
  await act(async () => document.querySelectorAll<HTMLElement>('[type=radio]')[1]!.click());
  await drop('d.md', 'c.txt');
  // Removing a file that is already on its way takes it off the list but doesn't start the next
  // one.
  await press('移除 a.pdf');
  expect(sent).toHaveLength(1);

  first.resolve({});
  await uploaded();
  const uploads = sent.filter(({ method }) => method === 'POST');
  expect(uploads.map((request) => `${request.path.split('/').at(-1)} ${nameOf(request)}`)).toEqual([
    'legal-library a.pdf',
    'legal-library b.exe',
    'legal-library c.txt',
    'legal-cases d.md',
    'legal-cases c.txt',
  ]);
  // The later batch stands first, each in its own order. A 502 leaves open whether the file
  // arrived, so its text asks to check before a retry; the 415 is a plain refusal.
  expect(items()).toEqual([
    'd.md2 KBHTTP 502，可能已经完成，请核对后再重试重试',
    'c.txt2 KB',
    'b.exe2 KB不支持的文件类型重试',
    'c.txt2 KB',
  ]);
  // Whether d.md has arrived, only the service's own list could tell; it knows of none of them.
  await eventually(() => expect(shown()).toMatch(/126 个文档.*49 个文档/));

  await lookAway();
  await drop('e.md');
  await uploaded();
  // No card was pressed again, so the earlier choice has outlasted looking away.
  expect(sent.findLast(({ method }) => method === 'POST')?.path).toMatch(/legal-cases$/);
});

test('an expired token is renewed for an upload', async () => {
  await openPanel('knowledge-base');
  // Answers are used up in order: the first attempt is refused with 401, and the repeated one
  // succeeds.
  const answers = [refusal(401), {}];
  stubService({ [UPLOAD]: () => answers.shift() });
  await drop('a.pdf');
  await eventually(() => expect(shown()).toContain('127 个文档'));
});

test('files that still wait are not sent for the next user', async () => {
  await openPanel('knowledge-base');
  // Holds a.pdf open, so private.pdf is still waiting when the user changes.
  const first = deferred();
  const sent = stubService({ [UPLOAD]: () => first.promise });
  await drop('a.pdf', 'private.pdf');
  await act(async () =>
    useAuthStore.setState({ user: { name: '', email: 'next@kiv.example', role: 'user' } }),
  );
  await drop('next.pdf');
  first.resolve({});
  // The upload under way still ends and next.pdf follows, but private.pdf never goes out.
  await eventually(() =>
    expect(sent.filter(({ method }) => method === 'POST').map(nameOf)).toEqual([
      'a.pdf',
      'next.pdf',
    ]),
  );
});

test('the list in its other form; a refresh keeps the choice, and a failed one the list', async () => {
  // This form wraps the list in `items`, with a numeric id and a count sent as text.
  const sent = stubService({
    '/admin/knowledge/list': { items: [{ kb_id: 7, title: '制度', doc_count: '3' }] },
  });
  await openPanel('knowledge-base', 'smb-operations');
  expect(sent.at(-1)?.query).toEqual({ agent_id: 'smb', page_size: '20' });
  expect(document.querySelector('a')?.href).toMatch(/\/developer\/kb-studio\/7\/edit$/);

  // The refresh fails after a good load: the error must show beside the old list, not replace it.
  stubService({ '/admin/knowledge/list': refusal(503) });
  await press('刷新');
  await settled();
  expect(shown()).toMatch(/HTTP 503.*制度3 个文档上传文档到「制度」/);

  stubService({ '/admin/knowledge/list': {} });
  await press('刷新');
  await settled();
  // The list is now empty, yet the choice stays. The name is gone with the list, so the heading
  // falls back on the id.
  expect(shown()).toMatch(/刷新未找到知识库.*上传文档到「7」/);
});
