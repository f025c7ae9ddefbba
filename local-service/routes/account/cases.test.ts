/*
 * Checks through the HTTP routes that a file kept with a case comes back byte for byte, that
 * another account can't fetch it, and that an empty one is refused.
 */
import { expect, test } from 'vitest';
import { formWith, testService } from '#local-service/core/testing.ts';

const signIn = testService();

test('a file that nobody can read is kept with its case, and comes back unchanged to its owner only', async () => {
  const { post, get, call } = signIn();
  // 255 and 128 are not valid UTF-8 here, and 13, 10 is a line break: a detour through text would
  // show as a difference.
  const bytes = new Uint8Array([0, 255, 13, 10, 128]);
  const form = formWith('通话.mp3', bytes);
  form.append('case_id', 'case-3');
  await post('/api/legal/documents/upload', form);
  const { attachments } = await get<{ attachments: { id: string }[] }>(
    '/api/legal/cases/case-3/attachments',
  );
  // `case-3` has no example files, so the upload must be the only entry.
  expect(attachments).toMatchObject([
    { file_name: '通话.mp3', category: 'audio', has_text: false },
  ]);

  const address = `/api/legal/attachments/${attachments[0]!.id}/download`;
  expect(new Uint8Array(await (await call('GET', address)).arrayBuffer())).toEqual(bytes);
  // A second sign-in gets 404, as if the file didn't exist.
  expect((await signIn().call('GET', address)).status).toBe(404);
});

test('an empty file is no evidence', async () => {
  const form = formWith('借条.pdf', '');
  form.append('case_id', 'case-3');
  await expect(signIn().post('/api/legal/documents/upload', form)).rejects.toThrow('文件是空的');
});
