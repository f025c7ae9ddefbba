/*
 * Feeds broken, hostile and forbidden files to the readers and expects a fitting reason each time,
 * with no text. Most cases take a sound sample, damage it at a chosen place and put it into the
 * desk's folder. They then go through expectRefused, which reads the file by both ways in, so the
 * two can't drift apart. One case is the opposite: damage that must not stop the text from being
 * read.
 */
import { createHash } from 'node:crypto';
import { mkdirSync, symlinkSync } from 'node:fs';
import { join } from 'node:path';
import { deflateSync } from 'node:zlib';
import { unzipSync, zipSync } from 'fflate';
import { expect, test } from 'vitest';
import type { LocalReadResult } from '#bridge/records/readers.ts';
import { dataDir } from '../support/files/data-dir.ts';
import { sample, useDesk } from './testing/desk.ts';

const desk = useDesk();
const { put, parse, call } = desk;

/**
 * The digest of no input at all, so the noise has the same 5000 bytes in every run.
 */
const noise = createHash('shake256', { outputLength: 5000 }).digest();

/** Both result forms give the reason, and no text. */
async function expectRefused(filePath: string, reason: string): Promise<void> {
  const failure = { success: false, error: expect.stringContaining(reason) as string };
  expect(await parse(filePath)).toMatchObject({ ...failure, text: '', meta: { charCount: 0 } });
  const read = await call<LocalReadResult>('localReader:read', { filePath });
  expect(read).toMatchObject(failure);
  expect(read.text).toBeUndefined();
}

test.each(['ledger.xlsx', 'ledger.xls', 'contract.docx', 'contract.pdf'])(
  '%s with a password, without a byte, as noise, and half of it',
  async (name) => {
    const whole = sample(name);
    // Only the first word is replaced: ledger.xlsx becomes password.xlsx, so each format has its
    // own locked sample.
    await expectRefused(put(name.replace(/\w+/, 'password')), '需要密码');
    await expectRefused(put(name, ''), '文件为空');
    await expectRefused(put(name, noise), '已损坏');
    // The first eight bytes stay real, so the file still opens like its format and the damage
    // shows only further on.
    await expectRefused(put(name, Buffer.concat([whole.subarray(0, 8), noise])), '已损坏');
    await expectRefused(put(name, whole.subarray(0, whole.length / 2)), '已损坏');
    await expectRefused(put(name, '<html><body>请先登录</body></html>'), '已损坏');
  },
);

test.each([
  ['ledger.xlsx', 'xl/worksheets/sheet1.xml'],
  ['contract.docx', 'word/document.xml'],
])('%s whose %s breaks off, or is a bomb', async (name, part) => {
  const parts = unzipSync(sample(name));
  // Packs the archive anew with one part exchanged. The archive itself stays sound, so the refusal
  // must come from the part's content.
  const holding = (content: Uint8Array) => Buffer.from(zipSync({ ...parts, [part]: content }));
  await expectRefused(put(name, holding(parts[part]!.subarray(0, -900))), '已损坏');

  // 40 MiB of spaces, which pack into a very small file.
  const bomb = holding(Buffer.alloc(40 * 2 ** 20, ' '));
  await expectRefused(put(name, bomb), '压缩炸弹');
  // The size that the archive's directory declares stands 22 bytes before the name.
  bomb.writeUInt32LE(1000, bomb.lastIndexOf(part) - 22);
  // The directory now promises 1000 bytes while 40 MiB come out. A look at the declared size alone
  // would let this pass, so the bytes must be counted while unpacking.
  await expectRefused(put(name, bomb), '超出其声明的大小');
});

test('a PDF with a hole in a page, or with a bomb', async () => {
  const holed = sample('contract.pdf');
  const page = holed.indexOf('stream\n');
  // Seven of the 107 bytes are the word and its line end, so the 40 zeros begin 100 bytes into the
  // stream's data.
  await expectRefused(put('a.pdf', holed.fill(0, page + 107, page + 147)), '已损坏');

  // A minimal PDF around 130 MiB of packed zeros. Its length refers to object 2, which isn't in
  // the file, so no number tells where the stream ends.
  const bomb = Buffer.concat([
    Buffer.from('%PDF-1.4\n1 0 obj\n<</Filter/FlateDecode/Length 2 0 R>>\nstream\n'),
    deflateSync(Buffer.alloc(130 * 2 ** 20), { level: 1 }),
    Buffer.from('\nendstream\nendobj\n%%EOF'),
  ]);
  await expectRefused(put('a.pdf', bomb), '压缩炸弹');
});

test('an old workbook with a hole in a sheet is refused; damaged properties do no harm', async () => {
  const holed = sample('ledger.xls');
  // A text cell: record 00FD, ten bytes long.
  const cell = holed.indexOf('fd000a00', 0, 'hex');
  // 28 bytes are twice the 14 that such a record takes with its four-byte head.
  await expectRefused(put('a.xls', holed.fill(0, cell, cell + 28)), '已损坏');

  const endless = sample('ledger.xls');
  // The number of properties, 24 bytes after the id of their set.
  endless.writeUInt32LE(0x7fffffff, endless.indexOf('e0859ff2f94f6810', 0, 'hex') + 24);
  // The count now claims 2,147,483,647 properties. Reading must neither run through them all nor
  // fail, as the cells are intact.
  expect((await parse(put('a.xls', endless))).text).toContain('销售部');
});

test('what is no readable file', { tags: 'linux' }, async () => {
  await expectRefused(put('a.csv', noise), '不是有效的 CSV 文件');
  // The facts about an old document: where its pieces are listed, and whether it is encrypted.
  const odd = sample('contract.doc');
  // The search starts behind the container's header of 512 bytes.
  const facts = odd.indexOf('eca5', 512, 'hex');
  odd.writeUInt32LE(0x7fffffff, facts + 0x1a2);
  await expectRefused(put('a.doc', odd), '请另存为 .docx');
  // The list of pieces is still broken, yet the password is now the reason given: encryption has
  // to be looked at first.
  odd[facts + 11]! |= 1;
  await expectRefused(put('a.doc', odd), '需要密码');
  // A sound archive, but with a workbook inside: the name alone doesn't make it a document.
  await expectRefused(put('a.docx', sample('ledger.xlsx')), '不是有效的 Word 文档');
  const at = (name: string): string => join(desk.folder, name);
  await expectRefused(at('无.txt'), '文件不存在');
  mkdirSync(at('夹.pdf'));
  await expectRefused(at('夹.pdf'), '是文件夹');
  // The link points to itself.
  symlinkSync(at('环.txt'), at('环.txt'));
  await expectRefused(at('环.txt'), '链接形成循环');
});

test(
  'nothing is read outside the allowed folders, through a link, or of the program’s own data',
  { tags: 'linux' },
  async () => {
    const link = join(desk.folder, '链接.md');
    const outside = join(import.meta.dirname, 'testing/README.md');
    symlinkSync(outside, link);
    // The link lies in an allowed folder but leads out of it, so the place it leads to must be
    // judged, not its own.
    for (const path of [outside, link, join(dataDir(), 'session.json')]) {
      await expectRefused(path, '路径不在允许的读取目录中');
      // The refused path isn't given back either.
      expect((await parse(path)).filePath).toBe('');
    }
  },
);
