/*
 * Checks what expert and user are told about the files of a question: text that was read, cut,
 * noted or missing. Both the desktop bridge and the service are stubbed, so the results come from
 * the table that a test passes to `read`, not from the files' bytes.
 */
import { expect, test } from 'vitest';
import type { LocalReadResult } from '#bridge/records/readers.ts';
import { makeAgent } from '#page/service/agents.ts';
import { stubBridge } from '#page/testing/stub-bridge.ts';
import { stubService } from '#page/testing/stub-service.ts';
import { readAttachments } from './attached-files.ts';

const agent = makeAgent('legal', 0, '律师', '');

/** What comes of files whose texts, or other results, the back end gives. */
function read(results: Record<string, string | Partial<LocalReadResult>>) {
  stubBridge({
    localReader: {
      readBytes: (fileName) => {
        const result = results[fileName]!;
        // A plain string stands for a successful read of type `word`, which is why a .txt file
        // below is labelled as a Word document.
        const found = typeof result === 'string' ? { text: result } : result;
        return { success: true, filePath: fileName, fileName, fileType: 'word', ...found };
      },
    },
  });
  const files = Object.keys(results).map((name) => ({
    name,
    type: '',
    file: new File(['x'], name),
  }));
  return readAttachments(files, agent, new AbortController().signal);
}

test('documents are read on this computer, pictures and PDFs by the service, all in their order', async () => {
  const sent = stubService({ '*': { content: '价税合计 1,130.00', type: '发票' } });
  expect(
    await read({
      '合同.DOCX': '第一条 价款',
      '票.pdf': '',
      '流水.csv': { text: '1', fileType: 'csv' },
    }),
  ).toEqual([
    { text: '【合同.DOCX】（类型：Word 文档）\n第一条 价款' },
    { text: '【票.pdf】（类型：发票）\n价税合计 1,130.00' },
    { text: '【流水.csv】（类型：CSV 表格）\n1' },
  ]);
  // Only the PDF went to the service; the upper-case ending .DOCX still counts as one that is read
  // here.
  expect(sent).toHaveLength(1);
});

test('a long file leaves room for a short one, ends with a whole line, and both sides are told', async () => {
  // Each line has 12 characters, 240,000 in all. The short file takes 2, which leaves 99,998, and
  // the last line break within that is at 99,995, so that many characters are kept. The stub
  // ignores the limit it is given, so the cut is made after reading.
  const [long, short] = await read({
    '账.xlsx': '金额\t1,200.00\n'.repeat(20_000),
    '注.txt': '说明',
  });
  expect(short).toEqual({ text: '【注.txt】（类型：Word 文档）\n说明' });
  expect(long!.text.length).toBeLessThan(100_100);
  expect(long!.text).toMatch(/金额\t1,200\.00\n（内容过长，以上是前 99,\d+ 字）$/);
  expect(long!.missing).toMatch(/^「账.xlsx」内容过长，专家只收到前 99,\d+ 字，其余请分次发送$/);
});

test('of a workbook with formulas that nothing has calculated both sides are told', async () => {
  // Nothing is cut here: a note from the reader is enough to set `missing`.
  const [block] = await read({ 'a.xlsx': { text: '合计', notes: ['有公式尚未计算'] } });
  expect(block).toEqual({
    text: '【a.xlsx】（类型：Word 文档）\n合计\n（有公式尚未计算）',
    missing: '「a.xlsx」有公式尚未计算',
  });
});

test('what can’t be read is named with its reason', async () => {
  const blocks = await read({
    'a.docx': { success: false, error: '文件已加密' },
    'b.docx': ' \n',
  });
  expect(blocks.map(({ missing }) => missing)).toEqual([
    '「a.docx」读取失败，专家没有收到：文件已加密',
    '「b.docx」里没有读到文字，专家没有收到',
  ]);
});
