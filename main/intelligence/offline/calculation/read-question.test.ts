/*
 * Runs whole questions, as people type them, through readQuestion and checks what comes out. Each
 * row of the table expects one of three outcomes: a calculator with its arguments, "? " with the
 * names of the inputs to ask for, or null when the question is not one to calculate. A second test
 * takes the examples from the question definitions themselves, so an example that no longer
 * calculates fails here. Neither test runs a calculator.
 */
import { expect, test } from 'vitest';
import { ALL_QUESTIONS } from './questions/index.ts';
import { readQuestion } from './read-question.ts';

/** As people type them: what is calculated, what is asked for, or neither. */
const EVERYDAY: [question: string, calculation: string | null][] = [
  // Income tax
  ['月薪 2 万，个税多少', 'calc_iit --annual-income 240000'],
  ['工资 8000 一个月要交多少个税', 'calc_iit --annual-income 96000'],
  ['我年薪 30 万，个税要交多少？', 'calc_iit --annual-income 300000'],
  ['帮忙算下年终奖 36001 的个税', 'calc_iit --bonus 36001'],
  [
    '小王月薪１２０００，社保扣 1500，公积金 1000，附加扣除 2000，每月扣多少个税',
    'calc_iit --annual-income 144000 --special-deduction 30000 --special-additional 24000',
  ],
  ['內地員工月薪兩萬五，個稅點計？', 'calc_iit --annual-income 300000'],
  ['工资 30 万个税多少', '? 月薪或年薪'],
  ['20 万的个税', '? 月薪或年薪'],
  ['税后月薪 2 万，个税多少', null],
  ['退休工资 8000，个税多少', null],
  ['月薪 1 万，两个孩子，个税多少', null],
  ['月薪 2 万，年终奖 5 万，个税多少', null],
  ['年薪 20 万，社保 1500，个税多少', null],
  ['月薪 2 万要交个税吗', null],
  ['月薪 1 万，公司给我交社保 3000，个税多少', null],
  ['公司给我月薪 2 万，个税多少', 'calc_iit --annual-income 240000'],
  ['月薪 2 万，个税由公司付，个税多少', null],
  ['我收到工资 8000，个税多少', null],
  ['公司年收入 500 万，个税多少', null],
  ['我跟老婆月薪 3 万，个税多少', null],
  ['我老公他月薪 3 万，个税多少', 'calc_iit --annual-income 360000'],
  ['我老公我月薪 3 万，个税多少', null],
  ['我想帮员工小李算个税，他月薪 3 万，我要代扣他多少', 'calc_iit --annual-income 360000'],
  ['小李、小王月薪 2 万，个税多少', null],
  ['朋友给我年收入 5 万，个税多少', null],
  ['我想问一下，我有个员工月薪 8000，要代扣多少个税', 'calc_iit --annual-income 96000'],
  ['公司员工月薪总共 50 万，个税多少', null],
  ['劳务报酬 5 万，个税多少', null],
  ['僱員月薪 3 萬，薪俸稅幾多', null],

  // VAT
  ['餐饮店销售额 100 万，增值税多少', 'calc_vat general --output-amount 1000000 --rate 0.06'],
  [
    '我哋公司開酒店，營業額 50 萬，增值稅幾多？',
    'calc_vat general --output-amount 500000 --rate 0.06',
  ],
  [
    '卖服装的，不含税收入 100 万，VAT 怎么算',
    'calc_vat general --output-amount 1000000 --rate 0.13',
  ],
  ['价税合计 106 万，税率 6%，增值税多少', 'calc_vat general --output-amount 1000000 --rate 0.06'],
  [
    '销售额 100 万、进项 60 万，税率 13%，增值税多少',
    'calc_vat general --output-amount 1000000 --input-amount 600000 --rate 0.13',
  ],
  [
    '小规模餐厅，第三季度收入 28 万，增值税多少',
    'calc_vat small --revenue 280000 --period quarterly',
  ],
  ['小规模纳税人季度收入 40 万，增值税多少', '? 征收率（1% 或 3%）'],
  ['餐饮店季度销售额 20 万，增值税多少', '? 一般纳税人还是小规模纳税人'],
  ['內地公司銷售額 100 萬，VAT 多少', '? 卖的是什么，或者税率（13%、9%、6%）'],
  ['卖掉一套厂房收入 500 万，土地增值税多少', null],
  ['增值税专用发票 10 万元丢了怎么办', null],
  ['出口货物销售额 100 万，增值税多少', null],
  ['毛利率 30%，货物销售额 100 万，增值税多少', null],
  ['餐饮销售额 100 万，进项税额 5 万，增值税多少', null],

  // Litigation fee
  ['50 万的诉讼费', 'calc_litigation_fee --amount 500000'],
  ['买卖合同纠纷，标的额 123.45 万，受理费要多少钱', 'calc_litigation_fee --amount 1234500'],
  ['訴訟標的額一百二十萬，訴訟費幾多', 'calc_litigation_fee --amount 1200000'],
  ['帮我算一下诉讼费', null],
  ['诉讼费 8800 元由谁承担', null],
  ['交了 8800 元诉讼费，能退多少', null],
  ['我交了 8800 元的诉讼费，对方应该给我多少', null],
  ['标的额 50 万，诉讼费由对方付，我付多少', null],
  ['标的额 50 万，诉讼费已经付了，还要付多少', null],
  ['有个 50 万的案子，诉讼费多少', 'calc_litigation_fee --amount 500000'],
  ['离婚财产 50 万，诉讼费多少', null],
  ['标的 50 万美元，诉讼费多少', null],
  ['标的 50 多万，诉讼费多少', null],
  ['标的 10-20 万，诉讼费多少', null],
  ['借款 50 万，年利率 6%，诉讼费多少', null],

  // Compensation
  [
    '公司裁员，我月薪 1 万，干了三年半，能拿多少经济补偿？',
    'calc_labor_compensation --salary 10000 --years 3.5 --type layoff',
  ],
  [
    '月薪 3 万，工作 5 年，N+1 是多少',
    'calc_labor_compensation --salary 30000 --years 5 --type no_fault --proxy-notice',
  ],
  [
    '年薪 24 万，工龄 2 年 6 个月，公司违法辞退，赔偿金多少',
    'calc_labor_compensation --salary 20000 --years 2.5 --type illegal',
  ],
  [
    '合同到期公司不续签，月薪 5 万，在公司干了 15 年，当地平均工资 1 万，补偿多少',
    'calc_labor_compensation --salary 50000 --years 15 --type expiry_not_renew --avg-salary-3x 30000',
  ],
  [
    '被辞退了，月薪 8000，干了 3 年，能赔多少',
    '? 离开的原因（如公司裁员、协商解除、违法辞退、公司不续签）',
  ],
  ['年薪 80 万，协商解除，工作 6 年，经济补偿多少', '? 当地职工月平均工资（月薪按它的三倍封顶）'],
  [
    '內地員工被裁員，月薪 2 萬，做咗 5 年，賠償幾多',
    'calc_labor_compensation --salary 20000 --years 5 --type layoff',
  ],
  ['公司裁員，月薪 2 萬，做咗 5 年，賠償幾多', '? 是内地的员工（离线时只按内地法律计算）'],
  ['裁员，经济补偿多少', '? 月薪或年薪 工作年限'],
  ['合同到期我不续签，经济补偿多少', null],
  ['我主动辞职，月薪 1 万，工作 3 年，经济补偿多少', null],
  ['月薪 1 万，工作 3 年，给 N+1 还是 2N', null],
  ['2019 年入职，月薪 1 万，裁员，经济补偿多少', null],
  ['工伤，月薪 1 万，工作 3 年，赔偿多少', null],
  [
    '公司单方面违法解除合同，月薪 6000，做了 2 年，赔偿多少',
    'calc_labor_compensation --salary 6000 --years 2 --type illegal',
  ],
  ['员工违法解除合同，月薪 1 万，工作 3 年，赔偿多少', null],
  ['公司裁员，月薪 1 万，工作 3 年，我给公司赔多少', null],
  ['公司裁员，我老婆我月薪 1 万，工作 3 年，赔偿多少', null],
  ['公司被迫解除合同，月薪 1 万，工作 3 年，赔偿多少', null],

  // Construction
  [
    '直接费 250 万，装修工程，取费多少',
    'calc_cost_fee --project_type decoration --base_amount 2500000',
  ],
  ['合同额 100 万，简易计税，建安税金多少', 'calc_cost_tax --amount 1000000 --method simple'],
  ['合同额 100 万，建安税金多少', '? 计税方法（一般计税 9% 或简易计税 3%）'],
  ['办公楼装修 300 平米，造价多少', 'calc_cost_estimate --project_type decoration --area 300'],
  ['300 平米造价多少', '? 工程类型（如住宅、厂房、装修）'],
  ['1200 平米住宅，每平米 3000 元，造价多少', null],
];

// Some rows traced: social insurance 1500 and housing fund 1000 add up to 2500 a month, × 12 =
// 30000 of deductions. 价税合计 106 万 at 6% is 1060000 / 1.06 = 1000000 without tax. A local average
// of 1 万 becomes the threefold cap of 30000. Full-width digits, traditional characters and
// numerals such as 兩萬五 have to read like their plain forms, here 25000 × 12 = 300000.
test.each(EVERYDAY)('%s', (question, expected) => {
  // A question that is not recognised may come back as undefined; the empty object turns that into
  // three undefined fields, and so into null below.
  const { name, args, missing } = readQuestion(question) ?? {};
  // An empty list counts as nothing to ask for. Several names are joined by a space in the order
  // given, as in "? 月薪或年薪 工作年限", so their order is checked too.
  const asked = missing?.length ? `? ${missing.join(' ')}` : null;
  // Arguments take precedence over missing names, so a row that expects a calculation does not
  // check that missing is empty; the test of the examples does. Flags are compared as one string,
  // which fixes their order.
  expect(args ? [name, ...args].join(' ') : asked).toBe(expected);
});

// Questions without reads, such as the ventilator's, add no rows. The example comes before the
// name in each pair because the title prints the first value.
test.each(
  ALL_QUESTIONS.flatMap(([name, { reads }]) => reads?.examples.map((one) => [one, name]) ?? []),
)('the example "%s" is calculated', (example, name) => {
  // Here the arguments need only be an array, so their figures are left to the table above. The
  // calculator must be the one that owns the example: wording added to another question that draws
  // the example away fails here.
  expect(readQuestion(example)).toMatchObject({ name, missing: [], args: expect.any(Array) });
});
