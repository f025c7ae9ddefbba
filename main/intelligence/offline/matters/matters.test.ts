/*
 * Sends typed questions through replyTo, from the reading of the text to the finished reply, and
 * compares the outcome with fixed strings. brief shortens a reply to one line, so that the large
 * table can stay a list of question and answer pairs. The smaller tables look at what that line
 * leaves out: the day named inside a rule's text, and the remarks that go with a result. The last
 * tests cover the examples offered for the calculators, deadlines that depend on today, and the
 * note on which law applies. The clock is the one state that is changed, and it is given back
 * afterwards.
 */
import { expect, test, vi } from 'vitest';
import { ALL_QUESTIONS } from '../calculation/questions.ts';
import { replyTo } from './index.ts';
import type { Reply } from './matter.ts';

/** The calculator's arguments, what is asked for, or the rule and the first amount. */
function brief(reply: Reply | undefined): string | null {
  // replyTo returns undefined when nothing here answers. The table writes null for that, so the
  // conversion is needed for toBe to match. A null row is a claim of its own: 月薪 2 万，个税由公司付 must
  // be turned away by the wage tax and must not be picked up by any matter behind it.
  if (!reply) return null;
  // Name and arguments are joined by blanks, in the order in which they are built, so a changed
  // order of options fails as well. Numbers appear as unrounded text: 4 years and 8 months are
  // 4.666666666666667, and one row writes its years as 36.5 / 12 to get the same digits. The
  // assumptions are not part of the line.
  if (reply.is === 'calculated') return [reply.name, ...reply.args].join(' ');
  // The question mark tells a counter-question from a result. Only what is missing is compared;
  // topic, example and bare can change without failing a row. An expected 月薪或年薪 therefore says
  // that the amount was noticed but not accepted as a wage, as with 工资 30 万, where month or year
  // is open.
  if (reply.is === 'asked') return `? ${reply.missing.join(' ')}`;
  // match gives null when there is no hit, hence the empty list. An amount counts only with its
  // currency sign directly before the digits, so 2,000 元 in a text is passed over. Chinese
  // punctuation ends an amount, whereas a plain comma or point right behind it would be taken in.
  const amounts = reply.text.match(/(?:HK\$|¥)[\d,.]+/g) ?? [];
  // Three amounts cover the rows of a wage with a bonus. For 月薪 2 万，年终奖 5 万 these are 20% of
  // 180,000 less 16,920 = 19,080, then 10% of 50,000 less 210 = 4,790, and their sum 23,870;
  // amounts in the remarks below are cut off. A rule shows its name and first amount, so a row
  // that expects a bare name also claims that the text holds no such amount. Where both laws
  // answer, the Hong Kong rule lends the name and stands first, and the mainland half isn't
  // compared.
  return reply.is === 'figures'
    ? amounts.slice(0, 3).join(' ')
    : [reply.name, ...amounts.slice(0, 1)].join(' ');
}

/** As people type them. */
const EVERYDAY: [question: string, reply: string | null][] = [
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
  [
    '月薪 15000，五险一金 2775，赡养老人 1500，子女教育 2000，个税多少',
    'calc_iit --annual-income 180000 --special-deduction 33300 --special-additional 42000',
  ],
  ['税后月薪 2 万，个税多少', '? 税前的月薪'],
  ['退休工资 8000，个税多少', 'tax_pension'],
  ['月薪 1 万，两个孩子，个税多少', 'calc_iit --annual-income 120000 --special-additional 48000'],
  ['月薪 2 万，年终奖 5 万，个税多少', '¥19,080.00 ¥4,790.00 ¥23,870.00'],
  ['年薪 20 万，社保 1500，个税多少', 'calc_iit --annual-income 200000 --special-deduction 18000'],
  ['月薪 2 万要交个税吗', 'calc_iit --annual-income 240000'],
  ['月薪 1 万，公司给我交社保 3000，个税多少', 'calc_iit --annual-income 120000'],
  ['公司给我月薪 2 万，个税多少', 'calc_iit --annual-income 240000'],
  ['月薪 2 万，个税由公司付，个税多少', null],
  ['我收到工资 8000，个税多少', 'calc_iit --annual-income 96000'],
  ['公司年收入 500 万，个税多少', null],
  ['我跟老婆月薪 3 万，个税多少', null],
  ['我老公他月薪 3 万，个税多少', 'calc_iit --annual-income 360000'],
  ['我老公我月薪 3 万，个税多少', 'calc_iit --annual-income 360000'],
  ['我想帮员工小李算个税，他月薪 3 万，我要代扣他多少', 'calc_iit --annual-income 360000'],
  ['小李、小王月薪 2 万，个税多少', 'calc_iit --annual-income 240000'],
  ['朋友给我年收入 5 万，个税多少', 'calc_iit --annual-income 50000'],
  ['我想问一下，我有个员工月薪 8000，要代扣多少个税', 'calc_iit --annual-income 96000'],
  ['公司员工月薪总共 50 万，个税多少', null],
  ['劳务报酬 5 万，个税多少', 'tax_services ¥10,000.00'],
  ['僱員月薪 3 萬，薪俸稅幾多', 'hk_salaries_tax'],
  [
    '餐饮店销售额 100 万，增值税多少',
    '? 一般纳税人还是小规模纳税人（年销售额不超过 500 万元的，多为小规模）',
  ],
  [
    '我哋公司開酒店，營業額 50 萬，增值稅幾多？',
    '? 一般纳税人还是小规模纳税人（年销售额不超过 500 万元的，多为小规模）',
  ],
  [
    '卖服装的，不含税收入 100 万，VAT 怎么算',
    '? 一般纳税人还是小规模纳税人（年销售额不超过 500 万元的，多为小规模）',
  ],
  ['价税合计 106 万，税率 6%，增值税多少', '¥60,000.00 ¥60,000.00 ¥0.00'],
  ['服务费不含税 27220.85 元，开 6% 专票，价税合计多少', '¥1,633.25 ¥28,854.10 ¥27,220.85'],
  ['服务费含税 28854.10 元，税率 6%，不含税多少', '¥1,633.25 ¥28,854.10 ¥27,220.85'],
  ['销售额 100 万、进项 60 万，税率 13%，增值税多少', '? 进项是税额还是不含税金额'],
  ['小规模餐厅，第三季度收入 28 万，增值税多少', '¥0.00'],
  ['小规模纳税人季度收入 40 万，增值税多少', '¥4,000.00 ¥3,960.40'],
  [
    '餐饮店季度销售额 20 万，增值税多少',
    '? 一般纳税人还是小规模纳税人（年销售额不超过 500 万元的，多为小规模）',
  ],
  [
    '內地公司銷售額 100 萬，VAT 多少',
    '? 一般纳税人还是小规模纳税人（年销售额不超过 500 万元的，多为小规模）',
  ],
  ['卖掉一套厂房收入 500 万，土地增值税多少', null],
  ['增值税专用发票 10 万元丢了怎么办', null],
  ['出口货物销售额 100 万，增值税多少', null],
  [
    '毛利率 30%，货物销售额 100 万，增值税多少',
    '? 一般纳税人还是小规模纳税人（年销售额不超过 500 万元的，多为小规模）',
  ],
  ['餐饮销售额 100 万，进项税额 5 万，增值税多少', '¥10,000.00 ¥60,000.00 ¥50,000.00'],
  ['50 万的诉讼费', 'calc_litigation_fee --amount 500000'],
  ['买卖合同纠纷，标的额 123.45 万，受理费要多少钱', 'calc_litigation_fee --amount 1234500'],
  ['訴訟標的額一百二十萬，訴訟費幾多', 'calc_litigation_fee --amount 1200000'],
  ['帮我算一下诉讼费', '? 标的额（要对方付的总数，人民币）'],
  ['诉讼费 8800 元由谁承担', 'fee_who'],
  ['交了 8800 元诉讼费，能退多少', 'fee_who'],
  ['我交了 8800 元的诉讼费，对方应该给我多少', 'fee_who'],
  ['标的额 50 万，诉讼费由对方付，我付多少', 'fee_who'],
  ['标的额 50 万，诉讼费已经付了，还要付多少', 'fee_who'],
  ['有个 50 万的案子，诉讼费多少', 'calc_litigation_fee --amount 500000'],
  ['离婚财产 50 万，诉讼费多少', 'fee_divorce ¥1,550.00'],
  ['标的 50 万美元，诉讼费多少', '? 标的额（要对方付的总数，人民币）'],
  ['标的 50 多万，诉讼费多少', '? 标的额（要对方付的总数，人民币）'],
  ['标的 10-20 万，诉讼费多少', '? 标的额（要对方付的总数，人民币）'],
  ['借款 50 万，年利率 6%，诉讼费多少', '? 标的额（要对方付的总数，人民币）'],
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
  ['被辞退了，月薪 8000，干了 3 年，能赔多少', '¥24,000.00 ¥32,000.00 ¥48,000.00'],
  [
    '年薪 80 万，协商解除，工作 6 年，经济补偿多少',
    '? 当地职工月平均工资（月薪按它的三倍封顶，年限最多算 12 年）',
  ],
  [
    '內地員工被裁員，月薪 2 萬，做咗 5 年，賠償幾多',
    'calc_labor_compensation --salary 20000 --years 5 --type layoff',
  ],
  ['公司裁員，月薪 2 萬，做咗 5 年，賠償幾多', 'hk_severance HK$66,666.67'],
  ['裁员，经济补偿多少', '? 月薪或年薪 工作年限'],
  ['合同到期我不续签，经济补偿多少', 'labor_n1'],
  ['我主动辞职，月薪 1 万，工作 3 年，经济补偿多少', 'labor_n1'],
  ['月薪 1 万，工作 3 年，给 N+1 还是 2N', '¥30,000.00 ¥40,000.00 ¥60,000.00'],
  ['2019 年入职，月薪 1 万，裁员，经济补偿多少', '? 工作年限'],
  ['工伤，月薪 1 万，工作 3 年，赔偿多少', 'work_injury_grant'],
  [
    '公司单方面违法解除合同，月薪 6000，做了 2 年，赔偿多少',
    'calc_labor_compensation --salary 6000 --years 2 --type illegal',
  ],
  ['员工违法解除合同，月薪 1 万，工作 3 年，赔偿多少', null],
  ['公司裁员，月薪 1 万，工作 3 年，我给公司赔多少', null],
  [
    '公司裁员，我老婆我月薪 1 万，工作 3 年，赔偿多少',
    'calc_labor_compensation --salary 10000 --years 3 --type layoff',
  ],
  ['公司被迫解除合同，月薪 1 万，工作 3 年，赔偿多少', '¥30,000.00 ¥40,000.00 ¥60,000.00'],
  [
    '直接费 250 万，装修工程，取费多少',
    'calc_cost_fee --project_type decoration --base_amount 2500000',
  ],
  ['合同额 100 万，简易计税，建安税金多少', 'calc_cost_tax --amount 1000000 --method simple'],
  ['合同额 100 万，建安税金多少', '? 计税方法（一般计税 9% 或简易计税 3%）'],
  ['办公楼装修 300 平米，造价多少', 'calc_cost_estimate --project_type decoration --area 300'],
  ['300 平米造价多少', '? 工程类型（如住宅、厂房、装修）'],
  ['1200 平米住宅，每平米 3000 元，造价多少', null],
  [
    '奶茶店每个月收入 15 万，增值税多少',
    '? 一般纳税人还是小规模纳税人（年销售额不超过 500 万元的，多为小规模）',
  ],
  ['销项 104000，进项 52000，增值税多少', '¥52,000.00 ¥104,000.00 ¥52,000.00'],
  ['服务费收入 50 万，税率 6%，增值税多少', '¥30,000.00 ¥30,000.00 ¥0.00'],
  [
    '我是小规模，这个月开了 12 万发票，增值税要交多少',
    '? 这个季度一共多少销售额（按月申报的，写明「按月申报」）',
  ],
  ['小规模，每个月收入 15 万，增值税多少', '¥1,500.00 ¥1,485.15'],
  ['增值税起征点', 'vat_threshold'],
  ['对方欠我 15 万货款，起诉要多少诉讼费', 'calc_litigation_fee --amount 150000'],
  ['本金 50 万、利息 3 万，起诉要交多少诉讼费', 'calc_litigation_fee --amount 530000'],
  ['我一个月工资1万2，扣多少税', 'calc_iit --annual-income 144000'],
  ['每月八千块工资用交税吗，交多少', 'calc_iit --annual-income 96000'],
  [
    '年薪50万，五险一金每月扣4000，个税多少',
    'calc_iit --annual-income 500000 --special-deduction 48000',
  ],
  ['我每个月要交多少个税', '? 月薪或年薪'],
  [
    '公司提出协商解除，月薪 1.5 万，工龄 4 年 8 个月，经济补偿是多少',
    'calc_labor_compensation --salary 15000 --years 4.666666666666667 --type mutual',
  ],
  [
    '公司没提前通知就辞退我，月薪 1 万，干了 2 年，N+1 是多少',
    'calc_labor_compensation --salary 10000 --years 2 --type no_fault --proxy-notice',
  ],
  [
    '月薪 10 万，工作 20 年，公司裁员，补偿多少',
    '? 当地职工月平均工资（月薪按它的三倍封顶，年限最多算 12 年）',
  ],
  ['被公司辞退了能赔多少钱', '? 月薪或年薪 工作年限'],
  ['年假几天', 'annual_leave'],
  ['工作 12 年有几天年假', 'annual_leave'],
  ['劳动仲裁时效多久', 'arbitration_time'],
  ['行政诉讼时效多久', 'time_admin'],
  ['公司分红 10 万要交多少税', 'tax_dividend ¥20,000.00'],
  [
    '货款 2025 年 5 月 10 日到期没付，诉讼时效到什么时候',
    'calc_statute --case-type general --start-date 2025-05-10',
  ],
  [
    '2024年6月11日签收，验收后30日内付清货款，诉讼时效到哪天',
    'calc_statute --case-type general --start-date 2024-07-11',
  ],
  [
    '2023年5月6日借给他30万，借期一年，诉讼时效到哪天',
    'calc_statute --case-type general --start-date 2024-05-06',
  ],
  [
    '2023年8月31日借给他30万，约定半年内还清，诉讼时效到哪天',
    'calc_statute --case-type general --start-date 2024-02-29',
  ],
  [
    '2023年5月6日借给他30万，三年内没还过，诉讼时效到哪天',
    'calc_statute --case-type general --start-date 2023-05-06',
  ],
  [
    '2023年5月6日借给他30万，三年后还能起诉吗',
    'calc_statute --case-type general --start-date 2023-05-06',
  ],
  ['月薪 8700，周末加班 8 小时的加班费', 'overtime_rate ¥800.00'],
  // A day's or an hour's wage is no month's.
  ['国庆值班 3 天，日工资 300，加班费怎么算', 'overtime_rate ¥2,700.00'],
  ['时薪 25 元，周末加班 8 小时，加班费多少', 'overtime_rate ¥400.00'],
  ['月薪 8700 每天加班 2 小时，工作日，加班费多少', 'overtime_rate ¥150.00'],
  ['工资 300 一天，工作 2 年，被辞退赔多少', '? 月薪或年薪'],
  // VAT, surcharges and both; a small taxpayer pays half of each surcharge.
  ['季度销售额 31 万，小规模，增值税附加税多少', '¥3,100.00 ¥186.00 ¥3,286.00'],
  ['小规模本季度含税收入 40.4 万，按 1% 交多少增值税和附加', '¥4,000.00 ¥240.00 ¥4,240.00'],
  ['销项税额 104000，进项税额 52000.5，增值税和附加税', '¥51,999.50 ¥6,239.95 ¥58,239.45'],
  // Within the limit only the city's tax is due.
  ['小规模一季度开票 29.9 万，其中 1 万是专票，增值税和附加税多少', '¥100.00 ¥3.50 ¥103.50'],
  ['销项税额 10 万，附加税多少', '? 进项税额'],
  ['增值税 12345.67，县城，附加多少', 'calc_vat surcharge --vat-paid 12345.67 --location county'],
  ['小规模 季度 开票 30.2 万 不含税 增值税 附加税 一共', '¥3,020.00 ¥181.20 ¥3,201.20'],
  ['教育费附加怎么算', 'surcharges'],
  ['小规模纳税人可以抵扣进项吗', 'vat_small_input'],
  // The three months of a quarter are added up, and no others.
  [
    '小规模，2月收入98000，3月收入103000，4月收入101000，增值税多少',
    '? 确切的金额（人民币），分别是什么',
  ],
  ['本季开票：1 月 9.8 万，2 月 10.3 万，3 月 10.1 万，小规模，增值税多少', '¥3,020.00 ¥2,990.10'],
  [
    '小规模，10月收入98000.5，11月收入103000，12月收入101000，增值税和附加税多少',
    '¥3,020.01 ¥181.20 ¥3,201.21',
  ],
  [
    '销售额 31 万，交了增值税 3100，附加税多少',
    'calc_vat surcharge --vat-paid 3100 --location city',
  ],
  ['直播带货佣金 3 万，小规模开票要交多少税', '¥0.00'],
  ['5 个客服每人月薪 8700，周末加班 8 小时，加班费一共多少', 'overtime_rate ¥4,000.00'],
  // 含税 may stand behind the amount, and what asks for it says nothing of the amount.
  ['小规模季度收入 30.2 万（含税），增值税多少', '¥0.00'],
  ['服务费 106 万含税，一般纳税人，增值税多少', '¥60,000.00 ¥60,000.00 ¥0.00'],
  ['服务费 100 万，一般纳税人，含税是多少，增值税多少', '¥60,000.00 ¥1,060,000.00 ¥1,000,000.00'],
  ['商标申请要多久', 'trademark'],
  ['注册商标有效期几年，怎么续展', 'trademark_term'],
  ['商标注册被驳回多久内可以复审', null],
  ['车祸2023年6月1日，保险公司拒赔，起诉时效还有多久', 'time_insurance'],
  ['2025年3月1日海运货损，起诉时效到什么时候', 'time_sea_cargo'],
  ['香港年假几天', 'hk_annual_leave'],
  ['香港公司赚了 300 万，要交多少税', 'hk_profits_tax HK$330,000.00'],
  ['澳门公司所得税税率', 'other_law'],
  ['台湾年假有几天', 'other_law'],
  ['年假有幾多日', 'hk_annual_leave'],
  ['今天天气怎么样', null],
  ['帮我写一段给客户的话：本季度应交增值税 3,860.00 元，附加 193.00 元', null],
  ['帮我写出月薪 8000 的个税怎么算', 'calc_iit --annual-income 96000'],
  [
    '导出下面的表：\n客户 | 增值税 | 附加税\n华景 | 3,860.00 | 231.60\n合计 | 3,860.00 | 231.60',
    null,
  ],
  ['合同纠纷怎么处理', null],
  ['今年 7 月入职，月薪 2 万，今年个税多少', '? 今年一共的工资收入，写成「年收入」'],
  ['公司 10 个员工每人月薪 6000，个税一共多少', 'calc_iit --annual-income 72000'],
  ['月薪 3000 美元要交多少个税', '? 确切的金额（人民币，一个人的）'],
  ['工资八千五加补贴五百，交多少税', 'calc_iit --annual-income 108000'],
  [
    '工资 1 万 8，房贷 5000，独生子女赡养父母，个税多少',
    'calc_iit --annual-income 216000 --special-additional 48000',
  ],
  ['临时工一天 300 块，干了 10 天，要扣税吗', 'tax_services ¥440.00'],
  ['我是香港人，在深圳上班，月薪 3 万，个税多少', 'calc_iit --annual-income 360000'],
  ['我公司年销售额 600 万，做软件开发，增值税多少', '¥360,000.00 ¥360,000.00 ¥0.00'],
  ['小规模，一年营业额 90 万，增值税多少', '¥0.00'],
  ['房屋租赁合同月租 5000 签一年，印花税多少', 'stamp_duty ¥60.00'],
  ['公司利润 301 万，所得税多少', 'cit_rate ¥752,500.00'],
  // A loss is no profit.
  ['公司利润 -12 万，企业所得税多少', 'cit_rate ¥0.00'],
  ['公司去年亏损 12 万，今年利润 50 万，企业所得税多少', 'cit_rate'],
  ['全年利润总额（120,000.00），企业所得税多少', 'cit_rate'],
  ['销项税额 -650，进项税额 1000，增值税多少', '? 确切的金额（人民币），分别是什么'],
  ['全年利润总额（120 万），企业所得税多少', 'cit_rate ¥60,000.00'],
  ['老板突然把我炒了，我一个月 6800，做了 9 个月', '¥6,800.00 ¥13,600.00 ¥13,600.00'],
  ['老板拖欠工资三个月，我辞职能要补偿吗', 'resigned_for_cause'],
  [
    '我 2018 年 3 月 1 日入职，2025 年 6 月 1 日被裁，月薪 1 万，赔多少',
    'calc_labor_compensation --salary 10000 --years 7.25 --type layoff',
  ],
  ['干了三年多，月薪 1 万，被辞退赔多少', '? 确切的月薪和工作年限（几年几个月）'],
  ['哺乳期被辞退，月薪 8000，工作 3 年，赔多少', 'dismissed_mother'],
  ['香港僱員月薪 2 萬，做咗 5 年，裁員遣散費幾多', 'hk_severance HK$66,666.67'],
  ['不服劳动仲裁裁决多久内起诉', 'arbitration_award'],
  ['企业所得税汇算清缴截止时间', 'file_company_tax'],
  ['个税申报截止几号', 'file_withheld_tax'],
  ['1 月申报期截止到几号', 'file_monthly'],
  ['5 月 31 日是周日，汇算清缴顺延到哪天', 'file_on_holiday'],
  ['周日加班费要交税吗', 'overtime_rate'],
  ['商标申报期多久', null],
  ['季度利润 42 万，小微企业所得税预缴多少', 'cit_prepaid ¥21,000.00'],
  ['企业所得税预缴，累计利润 120 万，已预缴 3.5 万，这次交多少', 'cit_prepaid ¥25,000.00'],
  ['公司前三季度利润 310 万，前两季度已缴 60 万，所得税预缴多少', 'cit_prepaid ¥175,000.00'],
  ['年终奖单独计税政策到什么时候', 'tax_bonus_until'],
  ['固定资产原值 60 万，残值率 5%，折旧年限 5 年，每月折旧多少', 'depreciation ¥9,500.00'],
  ['车辆 238,888.88 元按 4 年折旧，残值 3%，月折旧额是多少', 'depreciation ¥4,827.55'],
  ['设备 12 万，用 3 年，双倍余额递减法第二年折旧多少', 'depreciation'],
  ['电脑折旧年限是几年', 'depreciation'],
  ['陪产假几天', 'paternity_leave'],
  // A blank parts two numbers, and the time behind an amount isn't part of it.
  ['月薪8000 3年 被辞退能赔多少', '¥24,000.00 ¥32,000.00 ¥48,000.00'],
  ['月薪1万3年工龄 被裁赔多少', 'calc_labor_compensation --salary 10000 --years 3 --type layoff'],
  ['工资 12 000 个税多少', 'calc_iit --annual-income 144000'],
  ['标的 1 亿 2000 万 诉讼费', 'calc_litigation_fee --amount 120000000'],
  ['含税价11300 13%的票 税额多少', '¥1,300.00 ¥1,300.00 ¥0.00'],
  [
    '医生年薪60万，社保公积金一年7万，专项附加扣除3.6万，全年个税',
    'calc_iit --annual-income 600000 --special-deduction 70000 --special-additional 36000',
  ],
  ['我一年18万 没别的扣除 一年交多少个税', 'calc_iit --annual-income 180000'],
  ['每个月公司利润5万 一年企业所得税多少', 'cit_rate ¥30,000.00'],
  ['个体户每月赚2万 个税多少', 'tax_own_business ¥12,750.00'],
  ['房屋租赁合同 年租36万签3年 印花税', 'stamp_duty ¥1,080.00'],
  [
    '小规模，这个月收入15万，增值税多少',
    '? 这个季度一共多少销售额（按月申报的，写明「按月申报」）',
  ],
  ['货物运输收入 100 万 一般纳税人 增值税多少', '¥90,000.00 ¥90,000.00 ¥0.00'],
  ['货运代理服务费收入 50 万 一般纳税人 增值税', '¥30,000.00 ¥30,000.00 ¥0.00'],
  ['仓储服务开票几个点', 'vat_rate_of_sales'],
  ['诊所收入 50 万 增值税多少', 'vat_exempt'],
  ['卖掉住了3年的房子 增值税多少', 'tax_house_sale'],
  ['卖了公司股权赚了80万 个税', 'tax_shares ¥160,000.00'],
  [
    '2005年3月入职，2026年底合同到期公司不续签，月薪9000，要给多少补偿',
    'calc_labor_compensation --salary 9000 --years 21.75 --type expiry_not_renew',
  ],
  ['司機月薪9千 做了4年 公司搬去外地他不去 經濟補償多少', '¥36,000.00 ¥45,000.00 ¥72,000.00'],
  ['首套房90平 150万 契税多少', 'deed_tax ¥15,000.00'],
  ['商业仲裁裁决撤销要多久内申请', null],
  ['香港公司派息给我 要交税吗', 'hk_dividend'],
  ['香港公司每月賺20萬 利得稅幾多', 'hk_profits_tax HK$231,000.00'],
  ['周年申報表幾時交', 'hk_annual_return'],
  // Written as in Hong Kong, about what only its own rules know.
  ['員工有薪產假幾多星期', 'hk_maternity_leave'],
  ['公司股份轉讓 50 萬，印花稅要幾多', 'hk_share_stamp_duty HK$500.00'],
  ['兼職員工每月收入 5000 元，公司要供幾多強積金', 'hk_provident_fund HK$250.00'],
  ['強積金幾時要交？遲交有咩後果？', 'hk_provident_fund_days'],
  ['BIR56A 幾時要交', 'hk_tax_return'],
  ['65 歲以上員工要供強積金嗎', 'hk_provident_fund_exempt'],
  ['月薪 18,500，強積金供幾多，唔啱，係 20,000', 'hk_provident_fund HK$1,000.00'],
  ['員工離職要交咩表俾稅務局', 'hk_employer_forms'],
  ['月租 2 萬，物業稅幾多', 'hk_property_tax HK$28,800.00'],
  ['根據租金收入計算物業的應評稅淨值及物業稅', 'hk_property_tax'],
  ['更改董事要幾耐內通知公司註冊處', 'hk_company_changes'],
  ['公司要唔要審計', 'hk_audit'],
  ['幫我準備年度審計所需材料清單', null],
  ['審計費可以扣稅嗎', null],
  ['香港審計報告要幾耐', null],
  ['薪俸稅幾時交', 'hk_tax_payment'],
  ['产假', 'maternity_leave'],
  ['工资8000，社保按5000基数交，个税多少', 'calc_iit --annual-income 96000'],
  ['月薪2万15薪 个税多少', '¥19,080.00 ¥5,790.00 ¥24,870.00'],
  ['月薪3万 年终奖3个月工资 个税多少', '¥43,080.00 ¥8,790.00 ¥51,870.00'],
  ['半年工资6万 个税多少', '? 月薪或年薪'],
  ['佣金3万 代理人要扣多少个税', 'tax_commission'],
  [
    '工资15000 社保扣1100 一年要交多少个税',
    'calc_iit --annual-income 180000 --special-deduction 13200',
  ],
  ['工资8000一年要交多少个税', 'calc_iit --annual-income 96000'],
  ['工资6万一年 个税多少', '? 月薪或年薪'],
  ['台湾员工在上海上班 月薪3万 个税', 'calc_iit --annual-income 360000'],
  ['仓库月租5万 合同3年 印花税', 'stamp_duty ¥1,800.00'],
  [
    '没通知直接辞退，干了2年3个月 工资7800 n+1多少',
    'calc_labor_compensation --salary 7800 --years 2.25 --type no_fault --proxy-notice',
  ],
  [
    '税前18000，公积金扣1260社保扣1100，扣个税多少',
    'calc_iit --annual-income 216000 --special-deduction 28320',
  ],
  ['我把房子租给别人 月租4500 交多少个税', 'tax_rent ¥360.00'],
  ['月租3000的房子 我月薪1万 个税多少', 'calc_iit --annual-income 120000'],
  ['应纳税所得额320万，小微，税多少', 'cit_rate ¥800,000.00'],
  ['付给设计师个人4万设计费 要代扣多少', 'tax_services ¥7,600.00'],
  ['被告欠我们客户200万，申请执行要交多少', 'fee_enforcement ¥22,400.00'],
  ['香港租客欠租 追幾耐', 'hk_limitation'],
  ['小规模开专票10万普票15万 季度 增值税多少', '¥1,000.00 ¥990.10'],
  ['公司收入500万 成本400万 企业所得税', 'cit_rate ¥50,000.00'],
  ['年假5天没休 月薪8700 折多少钱', 'annual_leave ¥4,000.00'],
  ['离婚 房子200万 存款100万 诉讼费多少', 'fee_divorce ¥14,050.00'],
  ['离婚 房子260万 贷款还剩90万 诉讼费多少', 'fee_divorce'],
  ['2022年3月1日借的钱 没约定还款日 时效', 'time_no_date'],
  ['判决书2026年12月14日送达，上诉期到哪天', 'time_appeal'],
  ['拿到辞退赔偿45万 要交多少税', 'tax_severance'],
  // A loan or a lease that ends is no job.
  ['借款18万，2025年3月1日到期没还，起诉要交多少钱', 'calc_litigation_fee --amount 180000'],
  ['房东要解除租赁合同，月租8000，租了2年，能赔多少', null],
  ['代运营合同 12 月 12 日终止，固定月费 6800，当月按天折算是多少', null],
  ['出租车公司司机，月薪8000，工作3年，被辞退赔多少', '¥24,000.00 ¥32,000.00 ¥48,000.00'],
  ['本金18万，利息21600，违约金5000，受理费多少', 'calc_litigation_fee --amount 206600'],
  // The last day is worked as well: ten years and a half.
  [
    '2015年7月1日入职，2025年12月31日协商解除，月薪8000，补偿多少',
    `calc_labor_compensation --salary 8000 --years 10.5 --type mutual`,
  ],
  [
    '2023年6月1日借款，约定2024年6月1日还，诉讼时效到哪天',
    'calc_statute --case-type general --start-date 2024-06-01',
  ],
  [
    '欠条写的是2021年5月1日还款，2023年4月1日催过，时效到哪天',
    'calc_statute --case-type general --start-date 2023-04-01',
  ],
  [
    '2022年12月1日收到货，质量有问题，时效到什么时候',
    'calc_statute --case-type general --start-date 2022-12-01',
  ],
  [
    '2025年10月8日被车撞，时效到哪天',
    'calc_statute --case-type body_injury --start-date 2025-10-08',
  ],
  ['2023年6月1日借的，没写还款日，时效', 'time_no_date'],
  ['老板让我签自愿离职，工作6年月薪7000，不签能拿多少', '¥42,000.00 ¥49,000.00 ¥84,000.00'],
  ['起诉离婚第一次不判离，多久能再起诉', null],
  // What was paid back is no part of the claim, nor is one's own debt.
  ['欠20万还了2万，起诉费多少', 'calc_litigation_fee --amount 180000'],
  ['一共借了20万，还了5万，还欠15万，诉讼费多少', 'calc_litigation_fee --amount 150000'],
  ['借给他18万，还了利息1800，起诉费多少', 'calc_litigation_fee --amount 180000'],
  ['对方欠我18万，我欠他3万，诉讼费多少', 'calc_litigation_fee --amount 180000'],
  // What is owed every month is no claim yet.
  ['租金每月86400，拖欠3个月，起诉要多少诉讼费', '? 标的额（要对方付的总数，人民币）'],
  ['每月还2000，共欠18万，诉讼费多少', 'calc_litigation_fee --amount 180000'],
  ['一年前借给他18万，没还，起诉费多少', 'calc_litigation_fee --amount 180000'],
  ['欠我15万一年多了，起诉费多少', 'calc_litigation_fee --amount 150000'],
  // What was repaid is claimed no more.
  ['借了20万，还了3万，还欠17万，诉讼费多少', 'calc_litigation_fee --amount 170000'],
  ['欠款15万，已还5万，诉讼费多少', 'calc_litigation_fee --amount 100000'],
  // Nor does a reminder revive what is time-barred.
  [
    '2020年1月1日欠款到期，2025年1月1日催过，时效到哪天',
    'calc_statute --case-type general --start-date 2020-01-01',
  ],
  [
    '2020年1月1日入职，2023年1月15日被裁员，月薪8000，补偿多少',
    `calc_labor_compensation --salary 8000 --years ${36.5 / 12} --type layoff`,
  ],
  [
    '2020年2月29日入职，2023年2月28日被裁员，月薪8000，补偿多少',
    'calc_labor_compensation --salary 8000 --years 3 --type layoff',
  ],
  [
    '拟解除劳动合同，月薪1万，工龄5年，协商补偿',
    'calc_labor_compensation --salary 10000 --years 5 --type mutual',
  ],
  ['帮我拟辞退通知，月薪8000，工作3年', null],
  ['小规模季度25万，附加税多少', '¥0.00 ¥0.00 ¥0.00'],
  ['小规模交了增值税 5000，附加税多少', '¥300.00 ¥5,300.00'],
  ['小规模季度销售 29 万，专票 10 万，增值税和附加税多少', '¥1,000.00 ¥35.00 ¥1,035.00'],
  ['咨询费收入 106 万含税，一般纳税人，附加税多少', '¥60,000.00 ¥7,200.00 ¥67,200.00'],
  ['餐饮店月入 5 万，要交税吗', '? 这是什么收入（工资、劳务费、个体户的利润，还是公司的利润）'],
  ['给房东打工，月薪 6000，4 年，工资没还就辞退我，赔多少', '¥24,000.00 ¥30,000.00 ¥48,000.00'],
  [
    '借条写了 2 年还，2022年1月1日借的，时效到哪天',
    'calc_statute --case-type general --start-date 2024-01-01',
  ],
  ['离婚，他工资 1 万，诉讼费多少', 'fee_divorce'],
  [
    '上海公司裁员，月薪 4 万，工作 5 年，上海平均工资 12307，赔多少',
    'calc_labor_compensation --salary 40000 --years 5 --type layoff --avg-salary-3x 36921',
  ],
  ['房屋出租，个人，月租 8000，房产税多少', 'property_tax ¥3,840.00'],
  ['借给了朋友 15 万不还，诉讼费多少', 'calc_litigation_fee --amount 150000'],
  ['公司亏损3年，今年盈利50万，企业所得税多少', 'cit_rate ¥25,000.00'],
  ['设备用了2年，折旧年限5年，原值10万，每月折旧多少', 'depreciation'],
  ['设备100万，税率13%，按10年折旧，每月多少', 'depreciation ¥7,916.67'],
  // Another matter than the rule with the same words
  ['公司取消了年终奖，合法吗', null],
  ['按现行政策年终奖 5 万，个税多少', 'calc_iit --bonus 50000'],
  ['五一发的过节费要交税吗', null],
  ['收到小规模纳税人开的专票，可以抵扣吗', null],
  ['仲裁裁决书下来多久可以申请执行', 'time_enforcement'],
  ['強積金幾時可以攞返', null],
  ['年薪 24 萬，強積金每月供幾多', 'hk_provident_fund HK$1,000.00'],
  ['增值税 小规模 季度40万', '¥4,000.00 ¥3,960.40'],
  [
    '我这个月卖了9万 要交多少税',
    '? 一般纳税人还是小规模纳税人（年销售额不超过 500 万元的，多为小规模）',
  ],
  ['赚了50万要交多少税', '? 这是什么收入（工资、劳务费、个体户的利润，还是公司的利润）'],
  ['给医生发奖金要扣多少税', '? 年终奖的金额'],
];

// Every row becomes a test of its own with the question as its title, so one wrong answer doesn't
// hide the others. The clock is not faked here, so an expected string must not move with today's
// date. When a row is added, its neighbours matter: many stand in pairs that differ by a word,
// such as 內地員工被裁員, which goes to the mainland calculator, and 公司裁員 in the same script without a
// place, which gets the Hong Kong rule with 20,000 × 2/3 × 5 = 66,666.67.
test.each(EVERYDAY)('%s', (question, expected) => {
  // The match is exact, so a row also fixes which matter answers first. Two traces: 欠20万还了2万
  // leaves a claim of 200,000 - 20,000 = 180,000, while 借了20万，还了3万，还欠17万 takes the 170,000 that is
  // said to be left and subtracts nothing. 工资 1 万 8，房贷 5000，独生子女赡养父母 has no told deduction, so
  // 3,000 for the parents and 1,000 for the loan make 4,000 a month, or 48,000 a year; the 5,000
  // itself is not deducted.
  expect(brief(replyTo(question))).toBe(expected);
});

// The limit is one year from the end of the job. An end on 29 February 2024 runs to 28 February
// 2025, as that year has no 29th. No day may be named when the date tells when wages were first
// owed, when it doesn't exist, as 31 February, or when two dates leave open which one counts.
test.each([
  ['2026年1月5日被辞退，劳动仲裁时效什么时候到', '2027 年 1 月 5 日'],
  ['2019年3月18日入职，2024年2月29日离职，仲裁最晚哪天申请', '2025 年 2 月 28 日'],
  ['2026年1月5日开始欠我工资，劳动仲裁时效多久', undefined],
  ['2026年2月31日被裁员，劳动仲裁时效到哪天', undefined],
  ['2026年3月5日通知我4月5日解除合同，仲裁时效到哪天', undefined],
])('%s: %s', (question, day) => {
  // The whole reply is needed here, as brief would cut the text down to the rule's name and a
  // first amount.
  const reply = replyTo(question);
  // Any other kind of reply becomes an empty text, which the next expectation rejects. This
  // matters for the rows that expect no day: an empty text has none either, and would pass the
  // last check for the wrong reason.
  const text = reply?.is === 'rule' ? reply.text : '';
  // Makes sure that the arbitration rule answered and states its general limit, whether or not a
  // day could be counted.
  expect(text).toContain('劳动仲裁的时效是一年');
  // The lazy group stops at the first 日, so it holds the date alone. Without a match the optional
  // access yields undefined, which is just what the rows without a countable day expect.
  expect(/仲裁时效到 (.*?日)/.exec(text)?.[1]).toBe(day);
});

// The amounts can be followed by hand. In January 22,000.33 - 3,850.06 - 5,000 = 13,150.27, and 3%
// of it is 394.51. In May 1,578.88 a month is taxable: five months cost 236.83 and four cost
// 189.47, so the month is 47.36, although 3% of one month alone would round to 47.37. For 200,000
// and a bonus of 144,000, separate taxing costs 11,480 + 14,190 = 25,670 against 39,880 together,
// which is 14,210 less.
test.each([
  ['1 月工资 22000.33，社保 3850.06，个税代扣多少', '1 月扣 ¥394.51。'],
  ['月薪 15000，社保 2625，个税多少', '1 月扣 ¥221.25，12 月扣 ¥737.50。'],
  ['月薪 6000，个税多少', '每月预扣 ¥30.00。'],
  ['5 月工资 8888.88，社保 2310，个税代扣多少', '5 月扣 ¥47.36。'],
  ['年薪 20 万，年终奖 14.4 万，个税多少', '合计 ¥39,880.00，单独计税少缴 ¥14,210.00。'],
  ['月薪 4000，年终奖 3 万，个税多少', '合计 ¥540.00，并入少缴 ¥360.00。'],
  ['交了增值税 12345.67，县城，附加税多少', '附加税费是 ¥617.27。'],
])('%s: besides the result it is said that %s', (question, remark) => {
  // Only calculated and figures replies can pass: they are the two kinds whose remarks are looked
  // up below.
  const reply = replyTo(question);
  // A calculated reply keeps its remarks apart from the arguments, as a list that may be absent;
  // joined into one text they can be searched like the other kind. Any other reply gives an empty
  // text here and fails, unless it is of figures.
  const remarks = reply?.is === 'calculated' ? reply.assumes?.join('\n') : '';
  // In a figures reply the remarks are already part of the text, below the rows, so that text is
  // searched instead. Containing is enough: the wording around the expected piece is free, but its
  // amounts and its closing 。 are fixed.
  expect(reply?.is === 'figures' ? reply.text : remarks).toContain(remark);
});

// Questions without examples add no row, thanks to the empty default. An example added to that
// list is therefore tested here without any change to this file. The name goes along in the row,
// but the callback takes the example alone.
test.each(ALL_QUESTIONS.flatMap(([name, { examples = [] }]) => examples.map((one) => [one, name])))(
  'the example "%s" is calculated',
  (example) => {
    // An example has to bring everything its calculation needs. A counter-question, a mere rule or
    // no reply at all fails, the last because undefined is not in the list either. Both kinds are
    // allowed because some results are written without passing arguments to a calculator, such as
    // a wage with a bonus.
    expect(['calculated', 'figures']).toContain(replyTo(example)?.is);
  },
);

// The deadline is 42 days after the anniversary, and the year comes from today's date, so the
// clock has to stand still for fixed answers.
test('an annual return has its last day by the anniversary that is told', () => {
  // Months count from zero, so this is 27 December 2026, chosen between an anniversary and its
  // deadline. It has to be set before the first question is asked, as the answers are worked out
  // on the call.
  vi.useFakeTimers({ now: new Date(2026, 11, 27) });
  // Takes the day from behind its heading up to the asterisk that closes the bold type. The cast
  // expects a reply with a text: a missing reply would throw here, while a text without a day
  // gives undefined.
  const last = (question: string) =>
    /最遲交付日：(.+?)\*/.exec((replyTo(question) as { text: string }).text)?.[1];
  // 15 March has long passed, so the next one counts, and 42 days later is 26 April 2027. For 1
  // December 2026 the period is still running and ends on 12 January 2027, so that year is kept.
  // 31 February is no date, and 今日 12 月 27 日 tells today's date and not the anniversary, so
  // neither may produce a day.
  expect([
    last('公司 3 月 15 日成立，NAR1 最遲幾時交？'),
    last('周年日係 12 月 1 日，周年申報表最遲幾時交'),
    last('公司 2 月 31 日成立，周年申報表幾時交'),
    last('周年申報表幾時交，今日 12 月 27 日'),
  ]).toEqual(['2027 年 4 月 26 日', '2027 年 1 月 12 日', undefined, undefined]);
  // Has to stay behind the last question above; what runs afterwards in this file counts on the
  // real clock.
  vi.useRealTimers();
});

// The question is in traditional characters and names neither a place nor a term found on the
// mainland only, so both laws are tried. The Hong Kong rules have no rule to give, the mainland
// has one, and its text gets the closing note.
test('whoever writes as in Hong Kong is told when a rule is the mainland’s alone', () => {
  // Only a piece of the note is compared, and no rule name, so the rule itself can be reworded or
  // renamed. Without the note a reader from Hong Kong could take the mainland rate for their own.
  expect(replyTo('公司買樓印花稅幾多')).toMatchObject({
    text: expect.stringContaining('不適用於香港'),
  });
});
