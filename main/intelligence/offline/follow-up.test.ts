/*
 * Checks how a short reply completes the questions before it. Each conversation is one string with
 * its messages split by " > ": the last is the message, the others are what was said earlier. The
 * tables hold replies that complete a question, replies that don't, and very long earlier texts.
 */
import { expect, test } from 'vitest';
import { generateOfflineAnswer } from './answer.ts';
import { completedAnswer } from './known.ts';

/** The amounts of the last answer, or what it still asks for. */
function brief(conversation: string): string | null {
  const said = conversation.split(' > ');
  const answer = completedAnswer(said.at(-1)!, { earlier: said.slice(0, -1) });
  if (!answer) return null;
  const [asked] = /(?<=请写明：).+(?=。)/.exec(answer.text) ?? [];
  // An answer without amounts gives an empty string, not null, so null means only that nothing was
  // completed.
  return asked ?? (answer.text.match(/¥[\d,.]+/g) ?? []).join(' ');
}

// 8000 a month for 3 years gives 24,000, whether told at once or in two replies. Interest of
// 20,000 joins the claim of 150,000, and the fee for 170,000 is 2,300 + 70,000 × 2% = 3,700.
test.each([
  ['被辞退能赔多少 > 8000，3年', '¥24,000.00'],
  ['被辞退能赔多少 > 8000', '**工作年限**'],
  ['被辞退能赔多少 > 8000 > 3', '¥24,000.00'],
  ['小规模，这个月收入15万，增值税多少 > 按月申报', '¥1,485.15'],
  ['诉讼费多少 > 30万', '¥5,800.00'],
  ['/诉讼费 > 50 万', '¥8,800.00'],
  ['我每个月交多少个税 > 20万', '**月薪或年薪**'],
  ['我每个月交多少个税 > 20万 > 年薪', '¥11,480.00'],
  ['年终奖要交多少税 > 6万', '¥5,790.00'],
  ['月薪 8000，工作 3 年，被辞退能赔多少？ > 不对，月薪是 9000', '¥27,000.00'],
  ['月薪 8000，工作 3 年，被辞退能赔多少 > 年假几天 > 说错了，工作 5 年', '¥40,000.00'],
  ['欠我 15 万，诉讼费多少 > 不对，是 18 万 > 不对，20 万', '¥4,300.00'],
  ['年薪 30 万，个税多少 > 不对，是月薪 2 万', '¥19,080.00'],
  ['300 平米造价多少 > 装修', '¥240,000.00'],
  ['月薪 15000，社保 2625，个税多少？ > 专项附加扣除 3000', '¥2,730.00'],
  ['销项 13000，进项 5650，增值税多少 > 还有上期留抵 2000.55', '¥5,349.45'],
  ['欠我 15 万，诉讼费多少 > 还欠利息 2 万', '¥3,700.00'],
  ['年终奖 36001，个税多少 > 改成 36000', '¥1,080.00'],
])('%s', (conversation, expected) => {
  expect(brief(conversation)).toContain(expected);
});

// A second claim without words of correction starts anew, and 不对 without a figure corrects
// nothing.
test.each([
  '诉讼费多少 > 帮我写一份20万的借条',
  '诉讼费多少 > 明天3点开会',
  '诉讼费多少 > 谢谢',
  '诉讼费多少 > 年薪20万个税',
  '我每个月交多少个税 > 被辞退 8000',
  '诉讼费多少 > 30万 > 50万',
  '月薪 15000，个税多少 > 明天给张三转 3000',
  '月薪 15000，个税多少 > 张三 13800138000',
  '销项 13000，进项 5650，增值税多少 > 记-12 号凭证 500 元',
  '被辞退能赔多少 > 张三 13800138000',
  '帮我写辞退通知 > 张三，月薪8000，3年',
  '加班费怎么算 > 小王加班了8小时',
  '欠我 15 万，诉讼费多少 > 不对',
  '欠我 15 万，诉讼费多少 > 35 万',
  '欠我 15 万，诉讼费多少 > 李四欠 35 万',
  '欠我 15 万，诉讼费多少 > 另一个客户 35 万',
  '欠我 15 万，诉讼费多少 > 不对，他叫李建国',
])('%s begins another matter', (conversation) => {
  expect(brief(conversation)).toBeNull();
});

test.each(['不对，', '百', '增值税'])(
  'a long text before the question holds nothing up: %s',
  (words) => {
    // For three characters the count is a fraction, which repeat cuts to 33,333.
    const earlier = [words.repeat(100_000 / words.length)];
    expect(generateOfflineAnswer('标的 15 万，诉讼费多少', { earlier }).text).toContain(
      '¥3,300.00',
    );
  },
);
