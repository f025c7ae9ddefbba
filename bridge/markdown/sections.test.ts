/*
 * Runs Markdown through the whole of `sectionsOf`, and plain strings through `withoutMarks`, and
 * compares what comes out. `written` turns rich text into a single string with brackets for its
 * looks, so that a table of cases can state looks, links and notes in one line.
 */
import { expect, test } from 'vitest';
import type { RichText } from '../records/documents.ts';
import { withoutMarks } from './runs.ts';
import { sectionsOf } from './sections.ts';

/** Bold as 【】, slanted as 〔〕, struck as ✗✗, a link as its words and address. */
const written = (text: RichText = ''): string =>
  typeof text === 'string'
    ? text
    : text
        .map((run) => {
          // The order decides how brackets nest: link innermost, then bold, slant and strike, so
          // "***注意***" reads 〔【注意】〕. A note stands outside them all.
          let words = run.link ? `${run.text}<${run.link}>` : run.text;
          if (run.bold) words = `【${words}】`;
          if (run.italic) words = `〔${words}〕`;
          if (run.strike) words = `✗${words}✗`;
          return run.note ? `${words}[注：${run.note}]` : words;
        })
        .join('');

test.each([
  '律师费约 3~5 万元，周期 10~15 个工作日',
  '9000*4*2=72000，(100+200)*3*(5-2)，10%*12*0.5',
  '单价*数量*折扣，2**3**4',
  'total_cost_2025 与 file_name.docx',
  '138****1234、139****5678，原告张**、李**',
  '甲方（____）与乙方（____），第__条至第__条，共____页',
  '签字：\n________',
  '甲方<ABC公司>，金额 < 100 且 > 50',
  '> 100 万元的部分按 2%，>=5 年另计',
  '[注]: 以上含税\n[1]: 见附件',
  '+ 5%\n+ ¥300',
  '\\\\server\\合同\\2026',
  '　　首行缩进\n　　第二段',
  '借：银行存款 113\n    贷：主营业务收入 100\n        应交税费 13',
  '差价 $180 ~ $220，存于 D:\\项目\\pm\\2026',
])('%j keeps every sign', (text) => {
  // Comparing the whole list asks for a single paragraph whose text is a string: a second section
  // or a list of runs would fail.
  expect(sectionsOf(text)).toEqual([{ type: 'paragraph', text }]);
});

test.each([
  ['**结论：**可以抵扣，使用**API**接口', '【结论：】可以抵扣，使用【API】接口'],
  ['*重要*：~~原价~~ ***注意***', '〔重要〕：✗原价✗ 〔【注意】〕'],
  [
    '见https://a.example/b_c_d，谢谢。邮箱 a_b@c.example。',
    '见https://a.example/b_c_d<https://a.example/b_c_d>，谢谢。邮箱 a_b@c.example<mailto:a_b@c.example>。',
  ],
  ['甲<br>乙<u>丙</u>', '甲\n乙丙'],
  ['    此致\n敬礼\n某某律师事务所\n2026年1月5日', '此致\n敬礼\n某某律师事务所\n2026年1月5日'],
  ['[法条][l]\n\n[l]: https://law.example', '法条<https://law.example>'],
  [
    '赔偿 50,000[1]，见[条文][1]\n[1]: https://law.example 第八十七条',
    '赔偿 50,000[1]<https://law.example>，见条文<https://law.example>\n[1]: https://law.example<https://law.example> 第八十七条',
  ],
  [
    '50,000[1][2]或 60,000[3](https://c.example)，第[47](https://c.example)条\n[1]: https://a.example\n[2]: https://b.example',
    '50,000[1]<https://a.example>[2]<https://b.example>或 60,000[3]<https://c.example>，第47<https://c.example>条\n[1]: https://a.example<https://a.example>\n[2]: https://b.example<https://b.example>',
  ],
  ['> [1]: https://a.example', '[1]: https://a.example<https://a.example>'],
  ['第 47 条[^a]规定\n[^a]: 2012 年 *修正*', '第 47 条[注：2012 年 修正]规定'],
  ['[^a]: 注\n正文[^a]', '正文[注：注]'],
  [
    '毛利率 $\\frac{收入-成本}{收入} \\times 100\\%$，每件 $5',
    '毛利率 (收入-成本) / 收入 × 100%，每件 $5',
  ],
  ['$$\n\\text{应纳税额} = 销项 - 进项\n$$', '应纳税额 = 销项 - 进项'],
  ['日利率 $r=0.05%$。本金 $P_0$，另付 $5', '日利率 r=0.05%。本金 P_0，另付 $5'],
  ['US$=7.1 元，HK$=0.9 元；$A$1:$B$2', 'US$=7.1 元，HK$=0.9 元；$A$1:$B$2'],
])('%j', (markdown, text) => {
  // Each case must give exactly one section, but its type is not compared: "> [1]: …" is a quote
  // and passes as its words.
  expect(sectionsOf(markdown).map((section) => written(section.text))).toEqual([text]);
});

test('a note that nothing calls stands at the end', () => {
  // "[^c]" is called only from within the note "[^b]", which does not count as a call from the
  // text, so it stands at the end beside "[^a]". The reference itself has no words, hence the bare
  // "另见".
  const answer = '甲[^b]\n\n[^a]: 见《民法典》\n[^b]: 2012 年修正，另见[^c]\n[^c]: 税率表\n\n此致';
  expect(sectionsOf(answer).map((section) => written(section.text))).toEqual([
    '甲[注：2012 年修正，另见]',
    '此致',
    '注：见《民法典》',
    '注：税率表',
  ]);
});

test('a report comes apart into its sections', () => {
  const report = `## 概况
> 引文
正文
---
附件：
1. 合同
   - 副本
| 件 | 份 |
|---|---|
| 公证书 | 2 |
4. 发票
此致
敬礼

| 项目 | 金额 |
|---|--:|
| **合计** | 1 |
以上含税

\`\`\`
a_b
\`\`\``;
  // Hardly a blank line parts the blocks above, so this also covers the ones that `partBlocks`
  // puts in: without them "正文" would continue the quote and "以上含税" would be a table row. The table
  // ends the first stretch of the numbered list, and "发票" keeps its 4 as `start`.
  expect(sectionsOf(report)).toEqual([
    { type: 'heading', level: 2, text: '概况' },
    { type: 'quote', text: '引文' },
    { type: 'paragraph', text: '正文' },
    { type: 'rule' },
    { type: 'paragraph', text: '附件：' },
    { type: 'numbered', items: ['合同'] },
    { type: 'bullets', items: ['副本'], depth: 1 },
    {
      type: 'table',
      table: { headers: ['件', '份'], rows: [['公证书', '2']], aligns: [null, null] },
    },
    { type: 'numbered', items: ['发票'], start: 4 },
    { type: 'paragraph', text: '此致\n敬礼' },
    {
      type: 'table',
      table: {
        headers: ['项目', '金额'],
        rows: [[[{ text: '合计', bold: true }], '1']],
        aligns: [null, 'right'],
      },
    },
    { type: 'paragraph', text: '以上含税' },
    { type: 'code', text: 'a_b' },
  ]);
});

test('under a chapter’s name, the first headings are those of the next level', () => {
  const levels = (markdown: string) => sectionsOf(markdown, 1).map(({ level }) => level);
  // The highest heading is 1 and has to become 2, so all go down by 1: 1, 2, 4 give 2, 3, 5, and 5
  // is capped at 3. In the wrapped block below the highest is 3, so 3 and 4 move up to 2 and 3.
  expect(levels('# 一\n## 二\n#### 三')).toEqual([2, 3, 3]);
  expect(levels('```markdown\n### 一\n#### 二\n```')).toEqual([2, 3]);
});

test('a plain text that carries marks of emphasis', () => {
  // "1." and "-" stay as text because a single line is parsed with lists turned off. The next
  // string has no "**" and comes back unparsed.
  expect(written(withoutMarks('1. **甲方：**华信\n- 5*3'))).toBe('1. 【甲方：】华信\n- 5*3');
  expect(withoutMarks('# 5*3')).toBe('# 5*3');
});

test('a long line of signs behind a dollar is read at once', () => {
  // The formula pattern may take only the first "=" as its comparison sign; if it could try each
  // of the 200,000, every try would scan the rest again.
  const line = `$a${'='.repeat(200_000)}`;
  expect(sectionsOf(line).map(({ text }) => written(text))).toEqual([line]);
});
