import type { CellValue, DocGenRequest, DocumentFormat } from '#bridge/records/documents.ts';
import { knownAnswer } from '#main/intelligence/offline/known.ts';
import { isTraditional } from '#main/support/values/simplified.ts';
import type { LocalAction, Scene } from '../scene.ts';

const FORMATS: Record<string, DocumentFormat> = { excel: 'xlsx', word: 'docx', ppt: 'pptx' };
const EXAMPLE =
  '这个对话里还没有可以导出的结果，这里用的是一个固定的示例：年收入 30 万元的个人所得税。';

export const incomeTax = (income: number): LocalAction => ({
  type: 'calculate',
  label: '计算个人所得税',
  params: { tool: 'calc_iit', 'annual-income': income },
  auto_execute: true,
});

/** The latest answer that this machine calculated or knew, with its question. */
function lastResult(earlier: readonly string[]): { question: string; text: string } | undefined {
  for (const [at, question] of [...earlier.entries()].toReversed()) {
    const answer = knownAnswer(question, { earlier: earlier.slice(0, at) });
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

/** A table's row reads as the other lines do: its name, the last column, and in brackets those between. */
function lineOf(line: string): string {
  const plain = line.replaceAll('**', '').replace(/^[\s>-]+/, '');
  if (!plain.startsWith('|')) return plain;
  const [name = '', ...cells] = plain
    .split('|')
    .slice(1, -1)
    .map((cell) => cell.trim());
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
  const lines = text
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
export function exportResult(name: string, earlier: readonly string[]): Scene {
  const format = FORMATS[name.toLowerCase()]!;
  const label = `导出为 ${name}`;
  const result = lastResult(earlier);
  if (!result) {
    const params = { format, title: '个税计算结果' };
    return {
      text: EXAMPLE,
      actions: [
        incomeTax(300_000),
        { type: 'docgen', label, params, depends_on: 0, auto_execute: true },
      ],
    };
  }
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
