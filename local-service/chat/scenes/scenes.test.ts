/*
 * Checks the chat answers through answerTo, and three calculations directly. One test pairs short
 * questions with figures and phrases that their answers must contain, one compares court fees,
 * income tax and discounted value with fixed results, and one pastes a whole contract. The answers
 * are compared by fragments, so the wording around them can change freely.
 */
import { expect, test } from 'vitest';
import { answerTo } from '../answer.ts';
import { courtFee } from './legal/litigation-fee.ts';
import { yearlyTax } from './finance/income-tax.ts';
import { discounted } from './market/valuation.ts';

test('a question finds its scene, and its own figures in the answer', () => {
  // After the kind and the question, each row lists fragments that must appear exactly, currency
  // sign and separators included. The misspelt 增直税 and 竟业限制 must still lead to the right answer,
  // so correcting them would drop that check. Some results rest on the calendar: fifteen days
  // after 2026-12-25 is 9 January 2027, a Saturday, so the appeal period ends on Monday the 11th.
  const cases: [kind: string, question: string, ...said: string[]][] = [
    ['legal', '试用期第 5 个月被口头辞退，月薪 1.2 万', '¥12,000.00', 'N = 0.5'],
    ['hr', '入职两年六个月零几天被裁员，工资 10,000', '¥60,000.00', 'N = 3'],
    ['legal', '员工干了七个月被开除，月薪8k', '¥16,000.00', 'N = 1'],
    ['legal', '想辞退一个干了三年的员工，月薪 7000', '¥42,000.00', '辞退之前先做'],
    ['legal', '这份合同能不能签', '违约金'],
    ['legal', '对方欠货款 20 万元，起诉要多少诉讼费', '¥4,300.00', '¥2,150.00'],
    ['legal', '标的四十七万三千，从立案到执行要多少钱', '¥8,395.00', '¥2,885.00', '¥6,995.00'],
    ['legal', '没签劳动合同，干了7个月，月工资9500，能要多少', '¥57,000.00'],
    ['legal', '竟业限制没约定补偿金，月薪两万五', '¥7,500.00'],
    ['hr', '月薪15000，周末加班16小时，国庆加班24小时', '¥2,758.62', '¥6,206.90', '¥8,965.52'],
    ['legal', '工伤九级，月薪7800，赔多少', '¥70,200.00'],
    ['legal', '违约金日千分之三，欠款28.6万逾期127天', '109.5%', '¥108,966.00', '¥4,478.05'],
    ['legal', '货款2020年2月29日到期，诉讼时效过了吗', '2023年2月28日', '已经过了'],
    ['legal', '判决书2026-12-25收到，上诉期到哪天', '2027年1月11日'],
    ['legal', '借出去80万，只有转账记录，起诉能赢吗', '¥11,800.00'],
    ['legal', '派遣员工占18%，会不会罚款？我们公司260人，派遣47个', '超了 21 人', '要退 24 人'],
    ['hr', '派遣工干了3年4个月被退回，月薪6800，赔多少', '¥47,600.00', '¥23,800.00'],
    ['legal', '同工不同酬，正式工8500他拿6200，干了14个月', '¥32,200.00'],
    ['legal', '怀孕的派遣工合同下个月到期能不续吗', '孩子满一周岁'],
    ['legal', '这份商铺租约有哪些风险', '没有现成的结论'],
    ['legal', '风险代理最多收多少，标的200万', '最多收 ¥330,000.00'],
    ['legal', '工资拖欠3个月，每月8000，能要多少', '¥24,000.00'],
    ['legal', '年假没休完，10天，月薪12000能要多少钱', '¥11,034.48'],
    ['legal', '股权转让要交多少税，100万买的300万卖', '¥400,000.00'],
    ['legal', '想解除一个总监，年薪60万，干了6年', '最多 ¥600,000.00', '三倍'],
    ['finance', '增直税怎么算，销售额 50 万', '增值税'],
    ['finance', '本月销售额 50 万，采购 30 万，增值税多少', '¥26,000.00', '¥29,120.00'],
    ['finance', '采购 30 万，销售额 10 万，进项留抵怎么算', '¥0.00', '¥26,000.00'],
    ['finance', '月薪 1 万，社保 1000，专项附加扣除 0，个税多少', '¥2,280.00'],
    ['finance', '利润 301 万，企业所得税多少', '¥752,500.00'],
    ['finance', '香港公司盈利 800 萬港元', 'HK$1,155,000', '示範資料'],
    ['cs', '品牌结算，GMV 100 万', '¥80,000.00'],
    ['cost', '1000 平方米厂房造价', '¥2,398,000'],
    ['hr', '月薪 8700，休息日加班 8 小时', '¥800.00'],
    ['hr', '员工国庆加班三天工资怎么算 月薪6500', '¥2,689.66'],
    ['education', '学费 9800 共 48 课时，上了 12，要退费', '¥7,350.00'],
    ['insurance_cs', '住院花了 5 万，医保报销 2.2 万，能理赔多少', '¥18,000.00'],
    ['pulmonary', '身高 165cm 体重 70 公斤', '25.7', '超重'],
    ['growth', '明年要不要开第二家店', '明年要不要开第二家店'],
  ];
  for (const [kind, text, ...said] of cases) {
    const answer = answerTo({ kind, text }).text;
    // The second argument of expect is the failure message, so a failing row shows its question.
    for (const words of said) expect(answer, text).toContain(words);
    // Each answer must also carry the demonstration mark, in simplified or traditional characters.
    expect(answer).toMatch(/演示数据|示範資料/);
  }
});

test('court fees, income tax and discounted value agree with worked examples', () => {
  const fees = [5_000, 10_000, 100_000, 200_000, 500_000, 1_000_000, 2_000_000, 20_000_000];
  expect(fees.map((amount) => courtFee(amount).total)).toEqual([
    50, 50, 2_300, 4_300, 8_800, 13_800, 22_800, 141_800,
  ]);
  // The first two amounts sit on both sides of a step: 36,000 at 3 % is 1,080, and one more yuan
  // is taxed at 10 %, which adds 0.1.
  expect([36_000, 36_001, 960_000].map((taxable) => yearlyTax(taxable).tax)).toEqual([
    1_080, 1_080.1, 250_080,
  ]);
  // Without growth beyond the lasting 2 %, the value is that of a growing perpetuity.
  expect(discounted(0.02, 0.1)).toBeCloseTo(4.2 / 0.08, 6);
});

test('a pasted contract is judged by its own clauses', () => {
  // The expected findings come from these clauses. 千分之五 a day is 0.5 %, and × 365 that is 182.5 %
  // a year. The eighth clause allows both arbitration and a court, for which the answer must call
  // the arbitration agreement void.
  const text = `技术服务合同
甲方：甲公司　乙方：乙公司
第二条 合同签订后5日内支付30%作为预付款。乙方人员应当遵守甲方的安全制度。
第六条 乙方逾期交付的，每逾期一日按合同总价的千分之五支付违约金，并赔偿甲方的一切损失。
第八条 双方协商不成的，可以向杭州仲裁委员会申请仲裁，也可以向甲方所在地人民法院起诉。
${'第九条 本合同一式四份，双方各执两份。'.repeat(5)}`;
  // The contract goes in as plain question text with no flag, so answerTo has to recognise it by
  // its content.
  const answer = answerTo({ kind: 'legal', text }).text;
  expect(answer).toContain('2 处要改了再签，1 处可以谈');
  expect(answer).toContain('每日 0.5%，一年就是 182.5%');
  expect(answer).toContain('仲裁约定无效');
});
