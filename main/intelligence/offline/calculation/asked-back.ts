import { isText } from '../../../support/values/checked.ts';
import { read } from '../reading/read.ts';
import { plain } from '../reading/vocabulary.ts';
import { basisOf, valueText, type Understood } from './calculate.ts';
import { QUESTIONS } from './questions.ts';
import type { Way } from './ways/way.ts';

/** Blanks part words, and a figure from the next name: 月薪 18000 社保 2000, but neither 扣 3000 房贷 nor 2000 美元. */
const CLAUSE_END =
  /[，。；？！;?!\n]|,(?!\d{3})|(?<=(?![百千万亿])\p{Script=Han})\s+(?=\p{Script=Han})|\s+(?=(?![百千万亿元年月个])\p{Script=Han}+\s*\d)/u;

/** The clauses of a message that keep its question from being calculated, or all of it if none does by itself. */
export function unclearIn(message: string, way: Way): string[] {
  const isOther = (text: string): boolean => way.not?.test(plain(text)) ?? false;
  const unclear = message.split(CLAUSE_END).filter(
    (clause) =>
      read(clause, way).unknown.length > 0 ||
      // 已还 5 万，还欠 10 万 mean something else only together.
      (isOther(message) && (isOther(clause) || !isOther(message.replace(clause, '')))),
  );
  return unclear.length > 0 ? unclear : [message];
}

const YEAR = /(?:19|20)\d\d/;
/** 2021年3月入职 counts up to today, but an unclear clause may say when the work ended: 2024年6月离职. */
const isUpToToday = (clause: string): boolean => YEAR.test(clause) && !YEAR.test(plain(clause));

/** What the clear clauses tell, and the messages before. */
export function surelyTold(
  { way, told, unknown, open }: Understood,
  message: string,
  unclear: readonly string[],
): Understood['told'] {
  // 年薪 20 万，社保 1500: nobody knows whether that is a month's or a year's.
  const isOpen = (value: string | number): boolean => open.some((one) => one.value === value);
  if (unknown.length === 0)
    return Object.fromEntries(Object.entries(told).filter(([, value]) => !isOpen(value)));
  const here = read(message, way).told;
  const before = Object.entries(told).filter(([input]) => here[input] === undefined);
  const clear = message
    .split(CLAUSE_END)
    .filter((clause) => !unclear.some((one) => one.includes(clause)) && !isUpToToday(clause));
  return { ...Object.fromEntries(before), ...read(clear.join('，'), way).told };
}

/** Says what was understood of a question, what is missing or unclear, and leads to the calculator's form. */
export function askedBack(understood: Understood, question: string): string {
  const { way, unknown, open, empty, missing } = understood;
  const { topic = '结果', examples = [], note } = { ...QUESTIONS[way.name], ...way.question };
  const empties = empty.map((input) => {
    const { label, adds } = way.inputs[input]!;
    return adds ? `${label}的总数` : label;
  });
  const lacking = [...new Set(missing.length > 0 ? missing : empties)].join('**、**');
  const figures = open.map(
    (figure) => `${figure.unit ? valueText(figure, figure.value) : figure.value} 是什么`,
  );
  const isOther = unknown.length > 0;
  const unclear = isOther ? unclearIn(question, way) : [];
  const doubts = isOther ? unclear.map((clause) => `「${clause.trim()}」`) : figures;
  const told = surelyTold(understood, question, unclear);
  const basis = basisOf({ way, told });
  const entered = new URLSearchParams();
  // 3 years and 4 months are 3.3333333333333335 years.
  for (const [input, value] of Object.entries(told))
    entered.set(input, `${typeof value === 'number' ? Number(value.toFixed(4)) : value}`);
  return [
    lacking && !isOther
      ? `要算出${topic}，请写明：**${lacking}**。`
      : `**${topic}没有计算**：有的内容本机不能确定，它可能改变结果。`,
    '',
    basis && `- 已看懂：${basis}`,
    doubts.length > 0 && `- 不能确定：${doubts.join('、')}`,
    (basis || doubts.length > 0) && '',
    // The page leaves a link with "?" out where the solution has no such form: all of the offer is in it.
    `例如：「${examples[0]}」。[也可以打开计算器逐项填写。](kiv://calc/${way.name}?${entered})`,
    note && `\n> ${note}`,
  ]
    .filter(isText)
    .join('\n')
    .replace(/\n{3,}/g, '\n\n');
}
