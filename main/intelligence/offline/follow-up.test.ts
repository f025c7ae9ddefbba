import { expect, test } from 'vitest';
import { completedAnswer } from './follow-up.ts';

/** The amounts of the last answer, or what it still asks for. */
function brief(conversation: string): string | null {
  const said = conversation.split(' > ');
  const answer = completedAnswer(said.at(-1)!, said.slice(0, -1));
  if (!answer) return null;
  const [asked] = /(?<=请写明：).+(?=。)/.exec(answer.text) ?? [];
  return asked ?? (answer.text.match(/¥[\d,.]+|(?<=^\*\*)\d+ 天/gm) ?? []).slice(0, 2).join(' ');
}

test.each([
  ['被辞退能赔多少 > 8000，3年', '¥24,000.00 ¥32,000.00'],
  ['被辞退能赔多少 > 8000', '**工作年限**'],
  ['被辞退能赔多少 > 8000 > 3', '¥24,000.00 ¥32,000.00'],
  ['奶茶店每个月收入12万 增值税多少 > 小规模', '¥1,200.00 ¥1,188.12'],
  ['小规模，这个月收入15万，增值税多少 > 40万', '¥4,000.00 ¥3,960.40'],
  ['小规模，这个月收入15万，增值税多少 > 按月申报', '¥1,500.00 ¥1,485.15'],
  ['诉讼费多少 > 30万', '¥300,000.00 ¥5,800.00'],
  ['/诉讼费 > 50 万', '¥500,000.00 ¥8,800.00'],
  ['我每个月交多少个税 > 20万', '**月薪或年薪**'],
  ['年终奖要交多少税 > 6万', '¥60,000.00 ¥5,000.00'],
  ['年假几天 > 我工作12年了', '10 天'],
  ['保全费多少 > 300万', '¥5,000.00'],
  ['300 平米造价多少 > 装修', '¥800.00 ¥800.00'],
])('%s', (conversation, expected) => {
  expect(brief(conversation)).toBe(expected);
});

test.each([
  '诉讼费多少 > 帮我写一份20万的借条',
  '诉讼费多少 > 明天3点开会',
  '诉讼费多少 > 谢谢',
  '诉讼费多少 > 年薪20万个税',
  '我每个月交多少个税 > 被辞退 8000',
  '诉讼费多少 > 30万 > 50万',
  '被辞退能赔多少 > 张三 13800138000',
  '帮我写辞退通知 > 张三，月薪8000，3年',
  '加班费怎么算 > 小王加班了8小时',
])('%s begins another matter', (conversation) => {
  expect(brief(conversation)).toBeNull();
});
