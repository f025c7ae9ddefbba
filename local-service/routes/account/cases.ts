/*
 * Serves a fixed list of cases and keeps files for them in each account's own records. An upload
 * goes from `addToCase` through `attachmentOf`, which derives category, size and summary, into
 * `attachments`; the list and download routes read from there. The bytes lie in the record as
 * base64, are left out of lists and decoded for a download.
 */
import { beginningOf } from '#local-service/core/beginning.ts';
import { accountRecords, hoursAgo, newId, type Owner } from '#local-service/core/records.ts';
import { download } from '#local-service/files/download.ts';
import { recognise } from '#local-service/files/read.ts';
import { HttpError, routes } from '#local-service/http/routes.ts';
import type { Upload } from '#local-service/http/upload.ts';

/**
 * The same for all accounts and not stored; only the files differ from account to account.
 */
const CASES = [
  { id: 'case-1', title: '张某劳动仲裁', status: '进行中', client_name: '张某' },
  { id: 'case-2', title: '赵某借贷纠纷', status: '待立案', client_name: '赵某' },
  { id: 'case-3', title: 'YY货款纠纷', status: '待立案', client_name: 'YY贸易有限公司' },
];

/** A file belongs to the first category whose words are in its name. */
const CATEGORIES: [category: string, label: string, words: RegExp][] = [
  ['court_doc', '法院文书', /判决|裁定|裁决|传票|受理|起诉状|答辩状/],
  ['contract', '合同文书', /合同|协议|借条/],
  ['correspondence', '往来函件', /函|通知|邮件/],
  ['identity', '身份证明', /身份|执照|户口/],
  ['financial', '财务凭证', /发票|流水|对账|收据|转账/],
  ['evidence', '证据材料', /证据|记录|证言/],
  ['photo', '照片影像', /\.(png|jpe?g|gif|webp|heic)$/i],
  ['audio', '录音录像', /\.(mp3|m4a|wav|amr|mp4|mov)$/i],
];

/**
 * The text serves as the file's contents and, unshortened, as its summary.
 */
const EXAMPLES: [caseId: string, name: string, text: string, tags: string[]][] = [
  [
    'case-1',
    '仲裁受理通知书.txt',
    '仲裁委员会已受理张某请求支付违法解除劳动合同赔偿金一案。',
    ['劳动仲裁', '受理'],
  ],
  [
    'case-1',
    '劳动合同.txt',
    '合同期限三年，岗位为销售主管，月工资 12,000 元，未约定竞业限制。',
    ['合同期限', '工资标准'],
  ],
  [
    'case-1',
    '辞退通知.txt',
    '公司以严重违反规章制度为由解除劳动关系，未写明具体事实，也未通知工会。',
    ['解除理由', '程序瑕疵'],
  ],
  ['case-1', '考勤记录.txt', '解除前十二个月均为全勤，其中休息日加班 18 天。', ['考勤', '加班']],
  ['case-2', '借条.txt', '借款本金 28 万元，借期一年，年利率 6%。', ['本金', '利息']],
  ['case-2', '银行转账凭证.txt', '出借当日分两笔转账，合计 28 万元。', ['款项交付']],
];

/**
 * Builds the record for an upload or an example. The category comes from the name alone, and the
 * order of `CATEGORIES` decides: `劳动合同.jpg` is a contract, not a photo, because the contract row
 * stands first. Without text, `has_text` is false and the summary stays empty.
 */
function attachmentOf(case_id: string, { name, type, bytes }: Omit<Upload, 'form'>, text: string) {
  const [category, category_label] = CATEGORIES.find(([, , words]) => words.test(name)) ?? [
    'other',
    '其他',
  ];
  // The lower bound keeps tiny files from showing as 0.0 KB: 20 bytes are shown as 0.1 KB.
  // 1,572,864 bytes are 1536 KB, and so 1.5 MB.
  const kilobytes = Math.max(0.1, bytes.length / 1024);
  return {
    id: newId('attachment'),
    case_id,
    file_name: name,
    file_size_display:
      kilobytes < 1024 ? `${kilobytes.toFixed(1)} KB` : `${(kilobytes / 1024).toFixed(1)} MB`,
    created_at: new Date().toISOString(),
    has_text: text !== '',
    category,
    category_label,
    description: '',
    ai_summary: text && `（演示：只摘录了开头）${beginningOf(text, 120)}`,
    ai_tags: [] as string[],
    mime_type: type || 'application/octet-stream',
    base64: bytes.toString('base64'),
  };
}

/**
 * Lookups go by account first and then by id, so a file's id is of use only to the account that
 * holds it.
 */
const attachments = accountRecords('case-attachments', {
  key: 'id',
  missing: '文件不存在',
  // Members after the spread replace the derived ones, which spares the examples the note about a
  // shortened summary. The ages are 20, 51, 82 hours and so on, in the order of `EXAMPLES`.
  seed: () =>
    EXAMPLES.map(([caseId, name, text, ai_tags], index) => ({
      ...attachmentOf(
        caseId,
        { name, type: 'text/plain', bytes: Buffer.from(`演示数据\n${text}\n`) },
        text,
      ),
      created_at: hoursAgo(20 + index * 31),
      description: '演示数据，并非真实案件材料',
      ai_summary: text,
      ai_tags,
    })),
});

/**
 * Case ids come from outside, in an address or a form; this stops files from being filed under a
 * case that no list shows.
 */
function checkCase(id: string): void {
  if (!CASES.some((one) => one.id === id)) throw new HttpError(404, '案件不存在');
}

/** Keeps an upload with its case, also when nothing can be read in it. */
export async function addToCase(owner: Owner, caseId: string, upload: Upload) {
  // Both checks come before reading and storing, so a refused upload leaves nothing behind.
  checkCase(caseId);
  if (upload.bytes.length === 0) throw new HttpError(422, '文件是空的');
  // For a picture the reader invents a text, which must not pass for evidence.
  const readable = /\.(pdf|docx?|xls[xm]?|txt|md|csv)$/i.test(upload.name);
  // A failure to read is swallowed on purpose: the file is then kept with an empty text, like one
  // that is no document at all.
  const read = readable ? await recognise(upload).catch(() => undefined) : undefined;
  const { id } = attachments(owner).add(attachmentOf(caseId, upload, read?.recognized_text ?? ''));
  return { attachment_id: id };
}

export const caseRoutes = routes({
  'GET /api/legal/cases': () => ({ cases: CASES.map((one) => ({ ...one, demo: true })) }),
  'GET /api/legal/cases/{id}/attachments': (request) => {
    checkCase(request.path.id);
    const files = attachments(request).all.filter(({ case_id }) => case_id === request.path.id);
    // Counted before the filter below, so every category keeps its number whichever one is chosen.
    const category_counts: Record<string, number> = {};
    for (const { category } of files)
      category_counts[category] = (category_counts[category] ?? 0) + 1;
    // Without a category, or with an empty one, all files of the case are listed.
    const wanted = request.query.get('category');
    return {
      attachments: files
        .filter(({ category }) => !wanted || category === wanted)
        .map(({ base64: _content, ...file }) => file),
      category_counts,
    };
  },
  'GET /api/legal/attachments/{id}/download': (request) => {
    // No case is needed here: the id is looked up among the account's own files.
    const { file_name, base64 } = attachments(request).get(request.path.id);
    return download(file_name, Buffer.from(base64, 'base64'));
  },
});
