/*
 * Draws a first view from a parsed file by patterns and counts alone: a one-line summary, a class
 * and a set of key data. The three exported functions are independent of each other and change
 * nothing in what they are given. Classification searches the whole text and the file's name,
 * while amounts and dates are sought only near the beginning.
 */
import type { ExtractedKeyData, ParsedFileData, TableRow } from '#bridge/records/readers.ts';

/** The first class with a word in the text wins. */
const CONTENT_CLASS_PATTERNS: [name: string, words: RegExp][] = [
  ['合同', /合同|协议|contract|agreement/],
  ['发票', /发票|invoice|税额|fapiao/],
  ['财务报表', /资产负债|利润表|现金流|balance sheet|income statement/],
  ['薪资', /工资|薪酬|salary|payroll|社保/],
  ['简历', /简历|resume|cv|求职|应聘/],
  ['法律文书', /判决书|裁定|起诉|律师|法院|诉讼/],
  ['医疗报告', /诊断|化验|病历|检查报告|医院|患者/],
  ['工程资料', /工程量|定额|清单|造价|施工/],
  ['客户名单', /客户|联系人|电话|手机|email|公司名/],
  ['会议记录', /会议|纪要|议程|参会|决议/],
  ['数据表格', /数据|统计|汇总|明细|台账/],
];

const PREVIEW_CHARS = 200;
/**
 * Amounts and dates behind this point are not found.
 */
const SEARCHED_CHARS = 10_000;
const MOST_MATCHES = 20;

const countRows = (tables: TableRow[][]): number =>
  tables.reduce((sum, rows) => sum + rows.length, 0);

export function generateQuickSummary(parsed: ParsedFileData): string {
  const { fileName, fileType, text, tables, sections, meta } = parsed;
  // Cut first and tidied afterwards, so a text with many blanks gives a preview of fewer than 200
  // characters.
  const preview = text.slice(0, PREVIEW_CHARS).replace(/\s+/g, ' ').trim();
  // A part that is missing, zero or empty is falsy and filtered out, so no stray separator
  // remains: a text file may give just its name, its length and the preview.
  return [
    `${fileName}（${fileType}）`,
    `${meta.charCount} 字`,
    meta.sheets?.length && `${meta.sheets.length} 个工作表`,
    meta.pageCount && `${meta.pageCount} 页`,
    tables?.length && `${countRows(tables)} 行数据`,
    sections?.length && `${sections.length} 个段落`,
    preview && `\n摘要: ${preview}...`,
  ]
    .filter(Boolean)
    .join(' | ');
}

export function classifyByContent({ text, fileName }: ParsedFileData): string {
  // Lower case, because the patterns hold their English words that way. With 客户 and 合同 both
  // present the class is 合同, which stands earlier in the list.
  const examined = (text + fileName).toLowerCase();
  return CONTENT_CLASS_PATTERNS.find(([, words]) => words.test(examined))?.[0] ?? '其他文档';
}

/** Each run of digits is looked at once, whether or not a unit follows: a long one would otherwise take seconds. */
const amountsIn = (text: string): string[] =>
  [...text.matchAll(/(\.?\d[\d,.]*)\s*(万元|亿元|元)?/g)]
    .filter(([, , unit]) => unit)
    .slice(0, MOST_MATCHES)
    .map(([, figure, unit]) => `${figure}${unit}`);

function datesIn(text: string): string[] {
  // 2024年3月5日 and 2024/03/05 both become 2024-03-05, so the set keeps one. The limit applies
  // before that, and repeated dates use it up.
  const dates = [...text.matchAll(/(\d{4})[年/-](\d\d?)[月/-](\d\d?)/g)]
    .slice(0, MOST_MATCHES)
    .map(([, ...parts]) => parts.map((part) => part.padStart(2, '0')).join('-'));
  return [...new Set(dates)];
}

export function extractKeyData(parsed: ParsedFileData): ExtractedKeyData {
  const { fileType, tables = [], columns, sections, meta } = parsed;
  const { wordCount, charCount, pageCount, sheets } = meta;
  const searched = parsed.text.slice(0, SEARCHED_CHARS);
  const [amounts, dates] = [amountsIn(searched), datesIn(searched)];
  // Headers are given for the first table only, and only when it has a row. A column name that
  // this row has no value under is dropped.
  const firstRow = tables[0]?.[0];
  // Spreading false, undefined or 0 adds no key, so a fact that doesn't apply is left out.
  return {
    wordCount,
    charCount,
    fileType,
    ...(tables.length > 0 && { tableCount: tables.length, totalRows: countRows(tables) }),
    ...(firstRow && {
      columnHeaders: columns?.[0]?.filter((name) => Object.hasOwn(firstRow, name)),
    }),
    ...(pageCount && { pageCount }),
    ...(sheets && { sheets }),
    ...(sections && { sectionHeadings: sections.map(({ heading }) => heading) }),
    ...(amounts.length > 0 && { amounts }),
    ...(dates.length > 0 && { dates }),
  };
}
