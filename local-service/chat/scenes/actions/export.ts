import type { CellValue, DocGenRequest, DocumentFormat } from '#bridge/records/documents.ts';
import type { Context } from '#main/intelligence/offline/known.ts';
import { isTraditional, simplified } from '#main/support/values/simplified.ts';
import { knownHere } from '../../known-here.ts';
import type { LocalAction, Scene } from '../scene.ts';

const FORMATS: Record<string, DocumentFormat> = { excel: 'xlsx', word: 'docx', ppt: 'pptx' };
const WHAT_CAN_BE =
  '可以导出的，是我在这个对话里算出或查到的结果，例如个税、诉讼费。请先提出要计算的问题，再让我导出。\n\n工作流的报告、离线时的回答等其他内容，请用它们下方的按钮导出。';
const WHAT_CAN_BE_HK =
  '可以匯出的，是我在這個對話裏算出或查到的結果，例如內地的個稅、訴訟費。請先提出要計算的問題，再讓我匯出。\n\n工作流程的報告、離線時的回答等其他內容，請用它們下方的按鈕匯出。';

/** Calculated in every solution, whosever law holds there. */
export const INCOME_TAX = '计算年收入 ?(\\d+) ?万元?的个税';
export const incomeTax = (income: number): LocalAction => ({
  type: 'calculate',
  label: '计算个人所得税',
  params: { tool: 'calc_iit', 'annual-income': income },
  auto_execute: true,
});

/** Two steps, the second with the result of the first. */
export const exportedIncomeTax = (income: number, name: string): Scene => ({
  text: '这就在这台电脑上计算，再把结果写入文件。',
  actions: [
    incomeTax(income),
    {
      type: 'docgen',
      label: `导出为 ${name}`,
      params: { format: FORMATS[name.toLowerCase()], title: '个税计算结果' },
      depends_on: 0,
      auto_execute: true,
    },
  ],
});

/** The latest answer that this machine calculated or knew, with its question. */
function lastResult({ earlier = [], solutionId }: Context) {
  for (const [at, asked] of [...earlier.entries()].toReversed()) {
    const question = asked.replace(/，?[并並][导導]出[为為].*/, '');
    const answer = knownHere(question, {
      earlier: earlier.slice(0, at),
      solutionId: new RegExp(INCOME_TAX).test(simplified(question)) ? undefined : solutionId,
    });
    if (answer && answer.source !== 'pattern') return { question, text: answer.text };
  }
  return undefined;
}

const UNITS: Record<string, string> = { '¥': '元', HK$: '港元' };

/** 销项税额：¥13,000.00（100000 × 13%） has a name, an amount to calculate with, and how it came about. */
function cellsOf(line: string, note: string): CellValue[] {
  const [, name, sign, unit = '', amount = '', more = ''] =
    /^([^：]+)：(-?)(¥|HK\$)([\d,]+(?:\.\d\d)?)(（.*）)?$/.exec(line) ?? [];
  if (name) return [`${name}（${UNITS[unit]}）`, Number(sign + amount.replaceAll(',', '')), more];
  const [, label, value] = /^([^：。]+)：(.+)$/.exec(line) ?? [];
  return label && value ? [label, value, ''] : [note, line, ''];
}

const cellsIn = (row: string): string[] =>
  row
    .split('|')
    .slice(1, -1)
    .map((cell) => cell.trim());

/** In brackets an amount would be below zero: of several in a row each gets its own, named by its column. */
const withAmountsApart = (text: string): string =>
  text.replaceAll(/^(\|.*\|)\n\|[-:| ]+\|(?:\n\|.*\|)+$/gm, (table, head: string) =>
    table.replaceAll(/^\|.*\|$/gm, (row) => {
      const [name, ...cells] = cellsIn(row);
      const rows = cells.flatMap((cell, at) =>
        /^\**-?(?:¥|HK\$)/.test(cell) ? [`| ${name}，${cellsIn(head)[at + 1]} | ${cell} |`] : [],
      );
      return rows.length > 1 ? rows.join('\n') : row;
    }),
  );

/** A table's row reads as the other lines do: its name, the last column, and in brackets those between. */
function lineOf(line: string): string {
  const plain = line.replaceAll('**', '').replace(/^[\s>-]+/, '');
  if (!plain.startsWith('|')) return plain;
  const [name = '', ...cells] = cellsIn(plain);
  const value = cells.pop();
  const between = cells.filter((cell) => cell !== '—').join('，');
  return `${name.replace('：', '，')}：${value}${between && `（${between}）`}`;
}

function documentOf(format: DocumentFormat, title: string, text: string): DocGenRequest['data'] {
  if (format === 'docx') {
    // The document has the title already.
    const body = text.replace(`**${title}**`, '').trimStart();
    return { title, sections: [{ type: 'markdown', text: body }] };
  }
  const lines = withAmountsApart(text)
    .replaceAll(/^\|.*\|\n\|[-:| ]+\|$/gm, '')
    .split('\n')
    .map(lineOf)
    .filter((line) => line && line !== title);
  if (format === 'pptx') return { title, slides: [{ title, bullets: lines }] };
  const [name, result, note] = isTraditional(text)
    ? (['項目', '結果', '說明'] as const)
    : (['项目', '结果', '说明'] as const);
  const headers = [
    { text: name, width: 26 },
    { text: result, width: 40 },
    { text: note, width: 30 },
  ];
  const sheet = {
    name: title,
    headers,
    rows: lines.map((line) => cellsOf(line, note)),
    typed: true,
    autoFilter: false,
  };
  return { title, sheets: [sheet] };
}

/** Puts the result that the user has before him into a file. */
export function exportResult(name: string, context: Context, inTraditional: boolean): Scene {
  const format = FORMATS[name.toLowerCase()]!;
  const label = `导出为 ${name}`;
  const result = lastResult(context);
  if (!result) return { text: inTraditional ? WHAT_CAN_BE_HK : WHAT_CAN_BE, note: '' };
  const [, title = isTraditional(result.text) ? '查詢結果' : '查询结果'] =
    /^\*\*([^*：。]{2,20}结果)\*\*/.exec(result.text) ?? [];
  const params = { format, title, data: documentOf(format, title, result.text) };
  return {
    text: isTraditional(result.question)
      ? `匯出的是「${result.question}」的結果。`
      : `导出的是「${result.question}」的结果。`,
    note: '',
    actions: [{ type: 'docgen', label, params, auto_execute: true }],
  };
}
