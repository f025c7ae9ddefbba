import { isText } from '../../../support/values/checked.ts';
import { read } from '../reading/read.ts';
import { plain } from '../reading/vocabulary.ts';
import { basisOf, valueText, type Understood } from './calculate.ts';
import { QUESTIONS } from './questions.ts';

const CLAUSE_END = /[，。；？！;?!\n]|,(?!\d{3})/;

/** Says what was understood of a question, what is missing or unclear, and leads to the calculator's form. */
export function askedBack(understood: Understood, question: string): string {
  const { way, told, unknown, open, empty, missing } = understood;
  const { topic = '结果', examples = [] } = QUESTIONS[way.name];
  const empties = empty.map((input) => way.inputs[input]!.label);
  const lacking = [...new Set(missing.length > 0 ? missing : empties)].join('**、**');
  const clauses = question
    .split(CLAUSE_END)
    .filter((clause) => read(clause, way).unknown.length > 0 || way.not?.test(plain(clause)))
    .map((clause) => `「${clause.trim()}」`);
  const figures = open.map(
    (figure) => `${figure.unit ? valueText(figure, figure.value) : figure.value} 是什么`,
  );
  const isOther = unknown.length > 0;
  const unclear = (isOther ? clauses : figures).join('、');
  const basis = basisOf(understood);
  const entered = new URLSearchParams();
  // 3 years and 4 months are 3.3333333333333335 years.
  for (const [input, value] of Object.entries(told))
    entered.set(input, `${typeof value === 'number' ? Number(value.toFixed(4)) : value}`);
  const form = [`kiv://calc/${way.name}`, entered.toString()].filter(Boolean).join('?');
  return [
    lacking && !isOther
      ? `要算出${topic}，请写明：**${lacking}**。`
      : `**${topic}没有计算**：有的内容本机不能确定，它可能改变结果。`,
    '',
    basis && `- 已看懂：${basis}`,
    unclear && `- 不能确定：${unclear}`,
    (basis || unclear) && '',
    `例如：「${examples[0]}」。也可以[打开计算器](${form})逐项填写。`,
  ]
    .filter(isText)
    .join('\n')
    .replace(/\n{3,}/g, '\n\n');
}
