/*
 * Plays short conversations through `inContext` and checks that `answerTo` reckons with the
 * figures the follow-ups leave in force. Each talk gives the kind, the questions in order and the
 * words that the last answer must hold. Only that last answer is asked for.
 */
import { expect, test } from 'vitest';
import { answerTo } from './answer.ts';
import { inContext } from './follow-up.ts';

/** One conversation; what its last answer must say. */
const talks: [kind: string, questions: string[], ...said: string[]][] = [
  ['legal', ['被口头辞退，干了两年，月薪 9000，能赔多少', '那如果是三年半呢？'], '¥72,000.00'],
  ['legal', ['被辞退，干了两年，月薪 9000，赔多少', '那三年半呢', '月薪1.2万呢'], '¥96,000.00'],
  ['finance', ['客户利润 280 万，企业所得税怎么交', '那310万呢'], '¥775,000.00'],
  ['finance', ['香港公司盈利 800 萬港元要交多少利得稅', '如果是100萬呢'], 'HK$82,500'],
  // The new subject counts, not the one before.
  ['finance', ['客户利润 280 万，企业所得税怎么交', '那对方欠货款 20 万，诉讼费呢'], '¥4,300.00'],
  ['finance', ['小规模这个月开票9.8万要交增值税吗', '那如果是专票呢？'], '¥980.00'],
  ['finance', ['月薪18500，社保3200，有一个小孩，个税多少', '那没有小孩呢'], '¥9,840.00'],
  ['finance', ['年终奖4.8万扣多少个税', '那3万6呢'], '¥1,080.00'],
  ['finance', ['离职补偿金，干了三年，月薪9000，要给多少', '那如果是三年半呢？'], '¥36,000.00'],
  // Complete questions are taken by themselves.
  [
    'finance',
    ['本月销售额 50 万，增值税多少', '明年要不要开第二家店'],
    '关于「明年要不要开第二家店」',
  ],
  ['finance', ['企业所得说怎么算，利润 100 万'], '¥50,000.00'],
  // The number of a clause is no salary.
  ['finance', ['月薪 20000 要交多少个税？', '劳动合同法第 47 条'], '关于「劳动合同法第 47 条」'],
];

test.each(talks)('%s: %j', (kind, questions, ...said) => {
  let [text, own]: string[] = [];
  // `text` starts undefined, so the first question stands alone; each result is the next one's
  // `before`. Changes add up: in the second talk 三年半 is still there when 1.2万 replaces 9000.
  for (own of questions) text = inContext(own, text);
  const answer = answerTo({ kind, text: text!, own: own! }).text;
  for (const words of said) expect(answer).toContain(words);
});

// `once` begins with 那五年呢 and a line break, by which `inContext` knows the repeat and returns it
// as it is.
test('a question that is sent once more means the same', () => {
  const before = '月薪 9000，干了两年，赔多少';
  const once = inContext('那五年呢', before);
  expect(inContext('那五年呢', once)).toBe(once);
});
