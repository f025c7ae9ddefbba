/*
 * Checks the shop scenes through the same entry points a conversation uses: questions go through
 * inContext and answerTo, attached files through recognise first. The expectations are phrases and
 * amounts that the answer must contain, so the wording around them may change.
 */
import { expect, test } from 'vitest';
import { answerTo } from '#local-service/chat/answer.ts';
import { inContext } from '#local-service/chat/follow-up.ts';
import { recognise } from '#local-service/files/read.ts';

/** Questions as the owner of an agency types them, one conversation a line. */
const talks: [questions: string[], ...said: string[]][] = [
  [['这个月gmv 183.6万 佣金8% 退货率22% 该收多少'], '¥114,566.40'],
  [['gmv 183.6万 佣金8% 退货率22% 该收多少', '那如果退货率降到15%呢？'], '¥124,848.00'],
  [['上月卖了 90 万、退了 18 万，品牌方要扣掉退款再算 6% 佣金，对吗？'], '¥43,200.00'],
  [['月费保底3万 或者佣金6% gmv才42万 哪个划算'], '收月费划算', '¥500,000.00'],
  [['双十一投了 12 万，成交 60 万，退货率 22%，赚了没有？'], 'ROI 是 3.9', '25.64%'],
  [['有个护肤品牌每月卖 80 万，佣金报几个点才不亏？'], '低于 4.41%', '退货率 15%'],
  [['客户说买到假货了 299的 要退一赔三'], '另赔 ¥897.00', '¥1,196.00'],
  [['买了一件99元的，说是假货，要赔多少'], '另赔 ¥500.00'],
  [['打假人买了10件零食每件58 说过期要退一赔十'], '另赔 ¥5,800.00'],
  [['详情页写“全网最低价”行不行'], '「全网最低价」不要写'],
  [['双11 客服怎么排班，高峰一小时 1020 条'], '20 个人'],
  [['给主播发劳务费2万 要扣多少个税'], '¥3,200.00'],
  [['劳务费 3500 扣多少税'], '¥540.00'],
  [['劳务费 8 万扣多少税'], '¥18,600.00'],
  [['给员工交社保 基数6000 公司出多少'], '¥960.00'],
];

// Each question is merged with the text so far, which lets a follow-up change one figure and keep
// the rest: 1,836,000 × 0.85 × 0.08 = 124,848.
test.each(talks)('%j', (questions, ...said) => {
  let text = '';
  for (const question of questions) text = inContext(question, text);
  const answer = answerTo({ kind: 'cs', text, own: questions.at(-1)! }).text;
  for (const words of said) expect(answer).toContain(words);
});

// The total pins down rounding by row: 42,896.04 + 48,063.85 = 90,959.89, whereas adding the
// unrounded commissions would give 90,959.88.
test('an attached settlement is reckoned row by row, from text and from Excel', async () => {
  const { default: excel } = await import('exceljs');
  const book = new excel.Workbook();
  book.addWorksheet('11月').addRows([
    ['品牌', '平台', 'GMV', '退款', '佣金率'],
    ['晴山茶饮', '抖音', 612800.5, 183840.15, 0.1],
    ['拾光童装', '天猫', 903455.8, 216829.39, '7%'],
  ]);
  const bytes = Buffer.from(await book.xlsx.writeBuffer());
  // Both files hold the same rows. The CSV adds a quoted amount with a comma inside, which must
  // stay one cell.
  const files = [
    { name: '结算.xlsx', bytes },
    {
      name: '结算.csv',
      bytes: Buffer.from(
        '品牌,平台,GMV,退款,佣金率\n晴山茶饮,抖音,"612,800.50",183840.15,10%\n拾光童装,天猫,903455.80,216829.39,7%',
      ),
    },
  ];
  for (const file of files) {
    const { recognized_text: read } = await recognise({ ...file });
    const own = `佣金各多少\n\n---\n以下是系统自动识别的文件内容：\n【${file.name}】（类型：文档）\n${read}`;
    const answer = answerTo({ kind: 'cs', text: own }).text;
    expect(answer).toContain('2 行合计应收佣金 ¥90,959.89');
  }
});
