/*
 * Pins the path from a typed question to a printed result. readQuantities finds the numbers of a
 * question and what they count, calcArguments turns a question for a named calculator into
 * command-line arguments, and runCalc with formatCalcResult turns such arguments into Markdown.
 * The tests share no state, and each stage is called directly, so a failure points at one stage.
 * Many rows expect nothing at all: a question that leaves something open must give no figure
 * rather than a doubtful one.
 */
import { describe, expect, test } from 'vitest';
import { runCalc } from '../../../calc/engine.ts';
import { readQuantities } from './amounts.ts';
import { calcArguments } from './arguments.ts';
import { formatCalcResult } from './result-text.ts';

// Units are worked into the value: 1亿2000万 is 100,000,000 + 20,000,000 = 120,000,000, and 18 个月 is
// 18 / 12 = 1.5 years.
describe('numbers and what they count', () => {
  // A comma has two readings here. In 10,000 it groups digits, so 工资10,000,3年半 gives 10000 and 3.5
  // years, while in 工资10000,3年 it parts two figures. Calendar numbers such as 2026年 and 12月 stay
  // in the list as "other", but digits inside names like CURB-65, GB50500, N+1 or 2N give no
  // entry.
  test.each([
    ['50 万的诉讼费', [['money', 500_000]]],
    ['1.5 亿', [['money', 150_000_000]]],
    ['1亿2000万元', [['money', 120_000_000]]],
    [
      '月薪 20k，奖金 3w',
      [
        ['money', 20_000],
        ['money', 30_000],
      ],
    ],
    [
      '工资10,000,3年半',
      [
        ['money', 10_000],
        ['years', 3.5],
      ],
    ],
    [
      '工资10000,3年',
      [
        ['money', 10_000],
        ['years', 3],
      ],
    ],
    [
      '2026年12月工资 1 万',
      [
        ['other', 2026],
        ['other', 12],
        ['money', 10_000],
      ],
    ],
    ['20万年薪的个税', [['money', 200_000]]],
    ['N+1 还是 2N，干了 18 个月', [['years', 1.5]]],
    ['CURB-65、FEV1、GB50500', []],
    [
      '税率 13%，1200 平米',
      [
        ['percent', 13],
        ['area', 1200],
      ],
    ],
  ])('%s', (question, expected) => {
    // Just kind and value are compared, in the order of the text, so other properties of a
    // quantity can change without breaking these rows.
    expect(readQuantities(question).map(({ kind, value }) => [kind, value])).toEqual(expected);
  });

  // One unclear number empties the whole list. In "3 到 5 年，工资 1 万" the wage is plain, yet it is
  // dropped with the range, so no caller can calculate from half of what was said. 两万5 is unclear
  // because the 5 may mean 5 or 5000.
  test.each(['两万5', '1万5', '3万五', '50多万', '10-20万', '3 到 5 年，工资 1 万'])(
    '%s is not certain enough for a figure',
    (question) => {
      expect(readQuantities(question)).toEqual([]);
    },
  );
});

// Monthly amounts become yearly ones for income tax: 12000 × 12 = 144000, 1500 × 12 = 18000 and
// 2000 × 12 = 24000. Compensation goes the other way, from 年薪 24 万 to 240000 / 12 = 20000 a month.
describe('arguments of a calculator', () => {
  // An expected undefined means that some word may change the result or that an input is not told:
  // 税后 turns the wage into a net one, 美元 is another currency, and 小规模收入 20 万 lacks its period. A
  // figure that belongs to something else may be passed over, as 律师费 3 万 is beside 标的额 50 万.
  test.each([
    ['calc_iit', '月薪 2 万，一年个税多少', '--annual-income 240000'],
    ['calc_iit', '今年工资 2 万的个税', '--annual-income 240000'],
    ['calc_iit', '年收入 20 万，每月个税', '--annual-income 200000'],
    [
      'calc_iit',
      '月薪12000，社保公积金扣1500，附加扣除2000，个税多少',
      '--annual-income 144000 --special-deduction 18000 --special-additional 24000',
    ],
    ['calc_iit', '年薪 20 万，社保 1500，个税多少', undefined],
    ['calc_iit', '扣掉社保 1500 后月薪 12000，个税多少', undefined],
    ['calc_iit', '年终奖 36001 个税', '--bonus 36001'],
    ['calc_iit', '20 万的个税', undefined],
    ['calc_iit', '税后月薪 2 万，个税多少', undefined],
    ['calc_iit', '工资 8000，扣除社保后 7000，个税多少', undefined],
    ['calc_iit', '退休工资 8000 要交个税吗', undefined],
    ['calc_iit', '月薪 1 万，两个孩子，个税多少', undefined],
    ['calc_iit', '年终奖 5 万，月薪 2 万，个税多少', undefined],
    ['calc_vat', '销售额 100 万 VAT', 'general --output-amount 1000000 --input-amount 0'],
    [
      'calc_vat',
      '进项 60 万，销项 100 万，税率 6%，VAT 多少',
      'general --output-amount 1000000 --input-amount 600000 --rate 0.06',
    ],
    ['calc_vat', '小规模季度收入 20 万 VAT', 'small --revenue 200000 --period quarterly'],
    ['calc_vat', '小规模 5 月收入 20 万 VAT', 'small --revenue 200000 --period monthly'],
    ['calc_vat', '小规模收入 20 万 VAT', undefined],
    ['calc_vat', '含税销售额 113 万 VAT', undefined],
    ['calc_vat', '进项税额 5 万能抵扣多少', undefined],
    ['calc_vat', '咨询服务收入 100 万，VAT 多少', undefined],
    ['calc_vat', '出口 100 万，税率 13%，VAT 多少', undefined],
    ['calc_vat', '毛利率 30%，销售额 100 万 VAT', undefined],
    ['calc_litigation_fee', '标的额 50 万，律师费 3 万，诉讼费', '--amount 500000'],
    ['calc_litigation_fee', '欠款 50 万，利息 3 万，诉讼费', undefined],
    ['calc_litigation_fee', '离婚财产 50 万的诉讼费', undefined],
    ['calc_litigation_fee', '诉讼费交了 3000 元能退吗', undefined],
    ['calc_litigation_fee', '我付了货款 5 万，要求退还，诉讼费多少', '--amount 50000'],
    ['calc_litigation_fee', '借款 5 万，年利率 6%，诉讼费', undefined],
    ['calc_litigation_fee', '标的 50 万美元，诉讼费', undefined],
    [
      'calc_labor_compensation',
      'N+1，月薪 1 万，工作 3 年 6 个月',
      '--salary 10000 --years 3.5 --type no_fault --proxy-notice',
    ],
    [
      'calc_labor_compensation',
      '年薪 24 万，工作 2 年，2N 多少',
      '--salary 20000 --years 2 --type illegal',
    ],
    [
      'calc_labor_compensation',
      '被裁了，月薪 1 万，3 年，经济补偿多少',
      '--salary 10000 --years 3 --type mutual',
    ],
    ['calc_labor_compensation', '月薪 1 万的经济补偿', undefined],
    ['calc_labor_compensation', '2019 年入职，月薪 1 万，经济补偿', undefined],
    ['calc_labor_compensation', '主动辞职，月薪 1 万，3 年，经济补偿', undefined],
    ['calc_labor_compensation', '严重违纪被开除，月薪 1 万，3 年，经济补偿', undefined],
    ['calc_cost_fee', '装修 100 万取费', '--base_amount 1000000 --project_type decoration'],
    ['calc_cost_fee', '100 万，管理费 5%', undefined],
    ['calc_cost_tax', '100 万，简易计税的税金', '--amount 1000000 --method simple'],
    ['calc_cost_tax', '不含税 100 万的税金', undefined],
    ['calc_cost_tax', '税前造价 100 万的税金', undefined],
    ['calc_cost_estimate', '1200 平米估算', '--area 1200 --project_type building'],
    ['calc_cost_estimate', '1200 平米，每平米 3000 元，估算', undefined],
    ['calc_clinical_score', 'CURB-65 评分 3', undefined],
    ['calc_statute', '诉讼时效 3 年', undefined],
  ])('%s: %s', (calculator, question, expected) => {
    // The optional call keeps undefined apart from an empty list, which would join to an empty
    // string and fail. Joining also makes the order of the flags part of the expectation.
    expect(calcArguments(calculator, question)?.join(' ')).toBe(expected);
  });
});

// Traced through: 3.5 years count as 4 months, 10000 × 4 × 1 gives 40,000, and the month in place
// of notice adds 10,000, which makes 50,000. The wage is not capped, so the base stays 10,000.
test('a compensation comes with the way it was counted', () => {
  const args = ['--salary', '10000', '--years', '3.5', '--type', 'no_fault', '--proxy-notice'];
  const run = runCalc('calc_labor_compensation', args);
  // A failed run leaves false on the left, which differs from the text and fails the test. The
  // check also narrows the type, so that result can be read.
  expect(run.success && formatCalcResult('calc_labor_compensation', run.result)).toBe(
    [
      '**经济补偿金计算结果**',
      '',
      '- **解除类型**：无过失性辞退 (N)，可+1月代通知金',
      '- **补偿金额**：¥50,000.00',
      '- **计算公式**：10000 × 4 × 1 + 10000(代通知金)',
      '- **计算明细**：',
      '  - 月工资：¥10,000.00',
      '  - 计算基数：¥10,000.00',
      '  - 工资按三倍封顶：否',
      '  - 工作年限：3.5',
      '  - 补偿月数：4',
      '  - 年限按 12 年封顶：否',
      '  - 倍数：1',
      '  - 经济补偿（N）：¥40,000.00',
      '  - 代通知金：¥10,000.00',
      '- **法律依据**：《劳动合同法》第47条(N)、第87条(2N)、第40条(代通知金)',
      '',
      '> 以上为本地离线计算结果，精确度与在线版一致。',
    ].join('\n'),
  );
});
