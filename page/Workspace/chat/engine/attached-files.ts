/*
 * Turns the files of a question into blocks of text for the expert, with a remark for the user
 * wherever something didn't get through. Files are divided by their ending: one group is read
 * through the desktop bridge, the other is uploaded for recognition, and both run at the same
 * time. The texts read here share one limit, so they are cut only after the last of them has been
 * read. In the end the two lists are merged back into the order of the question.
 */
import type { LocalReadResult } from '#bridge/records/readers.ts';
import type { AgentDescriptor } from '#page/service/agents.ts';
import { failureText } from '#page/service/errors.ts';
import { firstCharacters } from '#page/ui/format/index.ts';
import type { ChatAttachment } from '../stores/records.ts';
import { uploadAttachmentsForRecognition, type FileBlock } from './uploads.ts';

/** So many characters of files go with a question: about two hundred pages, which the service still takes. */
const MOST_CHARACTERS = 100_000;

/** These are read on this computer; pictures and PDFs, which may be scans, by the service. */
export const READ_HERE = ['.docx', '.doc', '.xlsx', '.xls', '.xlsm', '.csv', '.tsv', '.txt', '.md'];

const isReadHere = ({ name }: ChatAttachment): boolean =>
  READ_HERE.some((ending) => name.toLowerCase().endsWith(ending));

const KINDS: Record<LocalReadResult['fileType'], string> = {
  word: 'Word 文档',
  excel: 'Excel 工作簿',
  csv: 'CSV 表格',
  pdf: 'PDF 文件',
  text: '文本',
  unknown: '文档',
  '': '文档',
};

/**
 * Failures come back as results with `success: false` instead of being thrown, so one unreadable
 * file doesn't cost the question its others.
 */
async function read({ file, name }: ChatAttachment): Promise<LocalReadResult> {
  const failed = (error: string): LocalReadResult => ({
    success: false,
    filePath: name,
    fileName: name,
    fileType: '',
    error,
  });
  const bridge = globalThis.zideverBridge;
  if (!bridge) return failed('只有桌面程序能读取这种文件');
  const content = await file.arrayBuffer().catch(() => undefined);
  if (!content) return failed('文件已移动、删除或更改，请重新添加');
  // No file can be granted more than the whole allowance, so the reader needn't return more than
  // that.
  return bridge.localReader
    .readBytes(name, new Uint8Array(content), MOST_CHARACTERS)
    .catch((error: unknown) => failed(failureText(error)));
}

/** The lengths that fit: short texts stay whole, the long ones share what is left. */
function shares(lengths: number[]): number[] {
  const fitting = [...lengths];
  let left = MOST_CHARACTERS;
  const byLength = lengths
    .map((length, at) => ({ length, at }))
    .toSorted((a, b) => a.length - b.length);
  // Going from short to long, each text may take an equal part of what is left, and what it
  // doesn't need passes to the longer ones. Lengths of 90,000, 30,000 and 50,000 get 35,000,
  // 30,000 and 35,000. The sum never exceeds the limit; headings and notes come on top of it.
  for (const [rank, { length, at }] of byLength.entries()) {
    fitting[at] = Math.min(length, Math.floor(left / (lengths.length - rank)));
    left -= fitting[at];
  }
  return fitting;
}

/** Up to the end of a line, so that no half amount is left. */
function beginning(text: string, length: number): string {
  const end = text.lastIndexOf('\n', length);
  // A line break in the first half, or none at all, would cost too much text, so the cut then
  // falls within a line.
  return end > length / 2 ? text.slice(0, end) : firstCharacters(text.slice(0, length + 1), length);
}

function blockOf(result: LocalReadResult, length: number): FileBlock {
  const { success, fileName, fileType, text = '', truncated, notes = [], error } = result;
  if (!success) {
    return {
      text: `【${fileName}】读取失败：${error}`,
      missing: `「${fileName}」读取失败，专家没有收到：${error}`,
    };
  }
  if (!text.trim()) {
    return {
      text: `【${fileName}】读取失败：没有文字`,
      missing: `「${fileName}」里没有读到文字，专家没有收到`,
    };
  }
  // A text that the reader has already shortened isn't whole even if it fits its share.
  const isWhole = !truncated && text.length <= length;
  const kept = isWhole ? text : beginning(text, length);
  const count = kept.length.toLocaleString('zh-CN');
  const toExpert = [...(isWhole ? [] : [`内容过长，以上是前 ${count} 字`]), ...notes];
  const toUser = [
    ...(isWhole ? [] : [`内容过长，专家只收到前 ${count} 字，其余请分次发送`]),
    ...notes,
  ];
  // `missing` is left out when the file came whole and without notes, so its presence means that
  // the user has something to be told.
  return {
    text: [
      `【${fileName}】（类型：${KINDS[fileType]}）`,
      kept,
      ...toExpert.map((note) => `（${note}）`),
    ].join('\n'),
    ...(toUser.length > 0 && {
      missing: toUser.map((note) => `「${fileName}」${note}`).join('；'),
    }),
  };
}

async function readHere(files: ChatAttachment[], signal: AbortSignal): Promise<FileBlock[]> {
  const results: LocalReadResult[] = [];
  for (const file of files) {
    // Looked at before each file; once the asker has given up, even what was read already is
    // dropped.
    if (signal.aborted) return [];
    results.push(await read(file));
  }
  // A failed read without text counts as 0 and leaves its share to the others.
  const lengths = shares(results.map(({ text = '' }) => text.length));
  return results.map((result, at) => blockOf(result, lengths[at]!));
}

/** What the files of a question hold, in their order. */
export async function readAttachments(
  files: ChatAttachment[],
  agent: AgentDescriptor,
  signal: AbortSignal,
): Promise<FileBlock[]> {
  const [here, uploaded] = await Promise.all([
    readHere(files.filter(isReadHere), signal),
    uploadAttachmentsForRecognition(
      files.filter((file) => !isReadHere(file)),
      agent,
      signal,
    ),
  ]);
  // Each file takes the next block from its own group's list, which relies on both lists keeping
  // the order of the files. Where a list has run out, as after an abort, the file adds nothing.
  return files.flatMap((file) => (isReadHere(file) ? here : uploaded).shift() ?? []);
}
