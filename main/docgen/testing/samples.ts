/*
 * Builds the payloads from shared pieces: rough text, a long sentence, a ledger of any length, a
 * ragged table and an empty one. Because the same pieces go into the Word, slide and workbook
 * payloads, each engine meets the same awkward input. The Markdown sample passes through
 * sectionsOf before it joins the Word sections.
 */
import { sectionsOf } from '#bridge/markdown/sections.ts';
import type { DocxPayload, PptxPayload, XlsxPayload } from '#bridge/records/documents.ts';

// One payload for each engine with every kind of content, and with what is known to break Office files.

const ROUGH = 'A&B <公司> "甲"\u0000\u0007\uffff\ud83d 😀 _x0041_';
/**
 * Spread into all three payloads, so markup signs and control characters also reach the title
 * data, not just the body.
 */
const properties = {
  title: '2025 年度经营分析报告',
  company: '华信 & 伙伴 <会计师事务所>',
  author: ROUGH,
};
const SENTENCE =
  '本期营业收入同比增长 12.5%，主要来自华东地区新增客户；应收账款周转天数由 68 天缩短至 54 天。';

/**
 * Numbers start at 1: `many(3, (n) => n)` gives 1, 2, 3.
 */
export const many = <Item>(length: number, item: (number: number) => Item): Item[] =>
  Array.from({ length }, (_, index) => item(index + 1));

const MARKDOWN = `> 引文，见[条文](https://law.example?a=1&b=2)[^1]

1. **甲**
   - 乙 *丙* ~~丁~~
     \`代码\`

     > 引文

   ~~~
   代码
   ~~~
---

[^1]: 附注 & <甲>`;

/**
 * Each fifth row has the long sentence, so short and wrapped rows mix. Amounts alternate between
 * halves and whole numbers: 1234.5, 2469, 3703.5.
 */
const ledger = (length: number) => ({
  headers: ['客户', '摘要', '金额（元）'],
  rows: many(length, (n) => [`客户${n}号`, n % 5 === 0 ? SENTENCE : '技术服务费', 1234.5 * n]),
});
/**
 * Against two headers, the rows have one cell, none, and three.
 */
const ragged = {
  headers: ['项目', ROUGH],
  rows: [['甲'], [], [null, '第一行\n第二行', '多出一格']],
};
const empty = { headers: [], rows: [] };

export const word: DocxPayload = {
  ...properties,
  subtitle: '致董事会',
  hasToc: true,
  theme: 'finance',
  sections: [
    { type: 'heading', text: '一、经营概况' },
    { type: 'paragraph', text: `${SENTENCE.repeat(3)}\n另起一行\t${ROUGH}` },
    { type: 'heading', text: '收入 & 成本', level: 2 },
    { type: 'bullets', items: [SENTENCE, ROUGH] },
    { type: 'heading', text: '后续安排', level: 3 },
    { type: 'numbered', items: ['核对往来', '出具报告'] },
    ...sectionsOf(MARKDOWN),
    { type: 'paragraph', text: '特此报告', align: 'right', bold: true, italic: true },
    { type: 'table', table: ragged },
    { type: 'table', table: empty },
    { type: 'table', table: { headers: ['只有表头'], rows: [] } },
    { type: 'pagebreak' },
    { type: 'heading', text: '二、往来明细' },
    { type: 'table', table: ledger(40) },
    { type: 'toc' },
  ],
};

/**
 * Holds an empty label, a zero, a negative value and a gap, and every chart type below gets them.
 */
const figures = {
  labels: ['一季度', '二季度 & <调整>', '', '四季度'],
  data: [
    { name: '收入', values: [120, 0, 180.5, 210] },
    { name: '利润 & <税>', values: [30, -12, null, 45] },
  ],
};

/**
 * The last slide is an empty object, so each field has to be optional.
 */
export const slides: PptxPayload = {
  ...properties,
  subtitle: '致董事会',
  slides: [
    {
      title: '要点',
      bullets: [...many(9, (n) => `第${n}点：${SENTENCE}`), `第一行\n第二行 ${ROUGH}`],
    },
    {
      title: SENTENCE,
      layout: 'two_column',
      left_content: `优势\n\n${SENTENCE}`,
      right_content: [ROUGH],
    },
    { title: '往来明细', layout: 'table', table: ledger(25) },
    { title: '参差的表', layout: 'table', table: ragged },
    { title: '空表', layout: 'table', table: empty },
    ...(['bar', 'line', 'pie', 'doughnut'] as const).map((type) => ({
      title: type,
      layout: 'chart' as const,
      chart: { type, ...figures },
    })),
    {},
  ],
};

/**
 * The first sheet has headers and finds its total by the key `amount`. The second has none, so its
 * first raw row becomes the header; its name holds signs that Excel forbids there, and "=1+1" must
 * stay text. The third has neither name nor rows.
 */
export const workbook: XlsxPayload = {
  ...properties,
  sheets: [
    {
      name: '往来明细',
      headers: [
        { text: '客户' },
        { text: '摘要', width: 30 },
        { text: '金额（元）', key: 'amount' },
      ],
      rows: ledger(10).rows,
      totals: { amount: 'sum' },
    },
    {
      name: '2025/12: [原始]*?',
      rawRows: [
        ['项目', ROUGH],
        ['=1+1', 99.5, 100, -150, null, '1234'],
        [],
        ['第一行\n第二行', 123_456_789.12],
      ],
    },
    { name: '' },
  ],
};
