import { expect, test } from 'vitest';
import { replyTo } from '../matters/index.ts';

/** What is calculated, by the calculator's arguments or the factors in its text. */
function counted(question: string): string | undefined {
  const reply = replyTo(question);
  if (reply?.is === 'calculated') return reply.args.at(-1);
  return reply?.is === 'figures' ? /[\d.,]+ × [\d.]+/.exec(reply.text)?.[0] : undefined;
}

test.each([
  ['对方欠我 15 万，不对，是 18 万，起诉要多少诉讼费', '180000'],
  ['对方欠我 15 万货款，起诉要多少诉讼费？说错了，18 万', '180000'],
  ['月薪 8000，当地平均工资 9000，工作 3 年，被辞退赔多少，不对，月薪 8500', '8,500 × 3'],
  ['月薪 8000，工作 3 年，被辞退赔多少，不对，月薪 9000，工作 5 年', '9,000 × 5'],
  [
    '2015年4月1日入职，2023年12月15日被辞退，月薪6500，赔多少，不对，入职是2016年4月1日',
    '6,500 × 8',
  ],
  ['对方欠我 15 万，起诉要多少诉讼费？不是 15 万，是 18 万', '180000'],
  [
    '2015年4月1日入职，2023年12月15日被辞退，月薪6500，赔多少，不是2015年，是2016年4月1日入职',
    '6,500 × 8',
  ],
  ['2024年5月6日货款到期，诉讼时效到哪天，不对，是2024年6月6日', '2024-06-06'],
])('%s', (question, expected) => {
  expect(counted(question)).toBe(expected);
});

test.each([
  ['月薪 8000，工作 3 年，公司辞退我不对，能赔多少', '8,000 × 3'],
  ['不对吧？月薪 8000，工作 3 年，被辞退赔多少', '8,000 × 3'],
  ['月薪 8000，不是临时工，工作 3 年，被辞退赔多少', '8,000 × 3'],
  ['月薪 8000，不是1个月的临时工，是正式工，工作 3 年，被辞退赔多少', '8,000 × 3'],
  ['月薪 8000，工作 3 年，被辞退，不是说满1年是赔1个月吗', undefined],
])('nothing is taken back: %s', (question, expected) => {
  expect(counted(question)).toBe(expected);
});
