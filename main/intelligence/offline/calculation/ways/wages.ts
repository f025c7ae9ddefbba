import { formatCalcValue } from '#bridge/calculators/rows.ts';
import { HIGHEST_WAGE_CAP } from '../../../../calc/rates/labor.ts';
import { BONUS_APART, isInForce } from '../../../../calc/rates/reliefs.ts';
import { hasWage, way, yearOf, type Told } from './way.ts';

const isBonusApart = (told: Told): boolean =>
  told['bonus'] !== undefined && isInForce(BONUS_APART, yearOf(told));

export const TRADES =
  '会计|出纳|司机|程序员|工程师|设计师|服务员|保安|保洁|文员|店员|厨师|项目经理|施工员';
/** Who works, and where. 开超市一个月 3 万 tells no wage. */
const AT_WORK = `${TRADES}|员|采购|销售|派遣|技术|行政|市场|生产|研发|客服|公司|单位|老板|厂里|店里|工地|电子厂|服装厂|设计院|私企|国企|外企`;

const FIRM = '(?<!在)(?:公司|企业|单位|店|厂|工地)';
const EMPLOYER = `(?:${FIRM}|老板)`;

const INSURANCE = '(?:社保|公积金|险|一金)';
/** What an employer pays for insurance isn't the worker's; what it withholds is, and 没交 says that there is none. */
const INSURED_BY_FIRM = [
  `(?:^|,)(?=[^,]*${EMPLOYER}(?![^,]{0,4}(?:工资|薪)))(?![^,]*[扣没不未])[^,]*${INSURANCE}`,
  // 社保 3000，公司交的
  `${INSURANCE}[^,]*,${EMPLOYER}[交付]的?(?:,|$)`,
];

const REST = '(?:税后|扣完税|到手|实发)';
/** 税后 asks for the rest of a wage if 多少 follows, and else says that the wage is one after tax: 2 万税后公司要付多少. */
const AFTER_TAX = `${REST}(?![^\\d百千万,税交缴扣付公单老]*(?:多少|几多)(?!税))`;

/** What tells no wage of one's own. */
const NO_WAGE = new RegExp(
  [
    // Whoever runs a firm, and what the firm earns
    '开(?:了|个|一?家)*(?:公司|[小网]?店|工?厂)',
    `^(?!.*(?:个税|个人|个所|工资|薪)).*${FIRM}(?!.*我)`,
    `${EMPLOYER}[^,]{0,4}(?:收入|入|(?<!今)年(?![薪终底])|月(?!薪|[^,]{0,2}[我扣]))`,
    // 每月给员工发 4 万 may be paid to several.
    '[给发付](?:员工|职工|工人|雇员|大家)(?!.*月薪)',
    // 个税 3000，月薪多少
    `(?<!${REST}.?)(?:工资|薪)是?多少|[是要]多少(?:工资|[月年]?薪)`,
    ...INSURED_BY_FIRM,
    AFTER_TAX,
  ].join('|'),
);

export const incomeTax = way(
  'calc_iit',
  ['salary', 'yearly', 'bonus', 'insurance', 'deduction', 'year'],
  {
    asks: /个税|个人所得税|个所税|(?:工资|薪|奖|我[^,]{0,7}(?:每个?|一个)月|[月年]收?入|税前(?=[\d一二两三四五六七八九])).*(?:税|到手|实发)|(?:税|到手|实发).*(?:工资|薪|奖)/,
    bare: ['salary'],
    results:
      '个税|个税总额|个人所得税|个所税|工资税|所得税|税|税款|应纳税额|扣税|交税|缴税|税后|税后收入|扣税后|扣完税|到手|实发|剩|还剩',
    not: NO_WAGE,
    words: `${AT_WORK}|单独计税|年底|没有其他扣除|减|代扣代缴|开|个人部分|个人承担|个人缴纳部分|个人承担部分|工资条|工资单|上写|写的是|刚毕业|刚上班|新入职|刚入职|转正|转正后|上班|工作|给自己|由`,
    missing: (told) => [
      !hasWage(told) && !isBonusApart(told) && '月薪或年薪',
      // In the year behind the last one it may be either's.
      told['bonus'] !== undefined &&
        told['year'] === undefined &&
        !isBonusApart(told) &&
        isInForce(BONUS_APART, yearOf(told) - 1) &&
        '哪一年的年终奖',
    ],
    cases: (told) =>
      hasWage(told) && isBonusApart(told)
        ? [
            ['全年工资，不含年终奖', { bonus: undefined }],
            ['年终奖，单独计税', { salary: undefined, yearly: undefined }],
          ]
        : [],
    remarks: (told, { tax }) => [
      hasWage(told) &&
        told['insurance'] === undefined &&
        '没有扣除个人交的社保和公积金；写明每月扣多少，可以算得更准。',
      told['salary'] !== undefined &&
        `按全年 12 个月工资相同计算，平均每月 ${formatCalcValue(Number(tax) / 12, true)}；每月按累计数预扣，年初少、年底多。`,
    ],
  },
);

/** A dismissal may lie some weeks back; after a year it's too late for a claim. */
const LATELY = '上个月|上月|上个月底|上个星期|上星期|上周|昨天|前天|前几天|下个月|下月|下周';

const NO_COMPENSATION = new RegExp(
  [
    // Whoever ends it himself is owed something else, or nothing.
    '(?<![跟和与对把将][^,]{0,6})(?:我|员工|职工|他|她)(?:们|要|想|单方面?|自己|违法)*解除',
    '[跟和与](?:公司|单位)解除',
    '(?:炒了?|[给赔])(?:老板|公司|单位)',
    // 在公司被辞退 3 年了 says nothing of the years worked.
    '在(?:公司|单位|厂里)被[^,工干做]*年',
    // What is still to be paid is no month's wage.
    '(?:补发|欠)[^,多几]*(?:工资|薪)',
    // The wages of a year count, not the last one; who had worked 3 years a month ago has worked longer.
    `(?:${LATELY})[^,被裁辞]*(?:工资|薪|年)`,
  ].join('|'),
);

export const severance = way(
  'calc_labor_compensation',
  ['monthly_salary', 'yearly', 'work_years', 'dismissal_type', 'average'],
  {
    not: NO_COMPENSATION,
    asks: /员工[^,]*解除|解除劳动|辞退|解雇|解聘|解僱|[让叫要]我走|被优化|优化[我了掉]|(?<![a-z])n(?![a-z])|开除|把我开|被开了|炒|裁[员人了掉我]|被裁|遣散|不要我|经济补偿|赔偿金|n\+1|2n|(?:薪|工资|[个每]月).*(?:赔|补偿)|(?:赔|补偿).*(?:薪|工资)/,
    bare: ['monthly_salary', 'work_years', 'average'],
    results:
      '赔|赔偿|赔偿金|赔付|补偿|补偿金|补|经济补偿|经济补偿金|遣散费|赔偿金额|补偿金额|辞退赔偿|辞退补偿|赔偿标准|补偿标准|辞退赔偿金|辞退补偿金|裁员赔偿|裁员补偿|离职赔偿|离职补偿|离职补偿金|成本',
    words: [
      '辞退|解雇|解聘|开除|开了|开掉|炒|炒鱿鱼|裁员|经济性裁员|裁掉|裁|优化|劝退|炒掉|裁减|要我走人|让我走|叫我走|遣散|倒闭|搬迁|关门|停业|辞掉他|辞掉她|辞掉员工|被辞|赶走|让我别干了|不让我干了|不要我干了|不要他|不要她|被公司辞了|把我辞了|辞掉我|不要我|不用来了|不用来上班了',
      '绩效|不合格|不达标|不胜任|不能胜任|班|主张|分别|合同期内|合同到期|劳动合同到期|解除劳动合同|解除合同|解除劳动关系|劳动合同解除|劳动合同被解除|解除|离职前|解除前|离职前十二个月|离职前12个月|前十二个月|前12个月|以|由|公司主动|单位主动|公司提出|单位提出|通知|突然|口头|无故|直接|单方|单方面|没提前通知|没有提前通知|没通知',
      '厂子|工厂|企业|酒店|餐厅|饭店|超市|说给|跟我|和我|与我|跟员工|和员工|与员工|给员工|给他|给她|和一名|要给|给我|还是|已经|满|刚|整|刚好',
      AT_WORK,
      LATELY,
    ].join('|'),
    missing: (told) => [
      !hasWage(told) && '月薪或年薪',
      told['work_years'] === undefined && '工作年限',
      Number(told['monthly_salary'] ?? Number(told['yearly']) / 12) > HIGHEST_WAGE_CAP &&
        told['average'] === undefined &&
        '当地职工月平均工资（月薪按它的三倍封顶，年限最多算 12 年）',
    ],
    cases: (told) =>
      told['dismissal_type'] === undefined
        ? [
            ['协商解除、裁员，或合法辞退并提前 30 日通知（N）', { dismissal_type: 'N' }],
            ['合法辞退，但没有提前 30 日通知（N+1）', { dismissal_type: 'N+1' }],
            ['违法辞退：没有法定理由或没走程序（2N）', { dismissal_type: '2N' }],
          ]
        : [],
    remarks: () => [
      '月工资是离职前十二个月的平均应得工资，含奖金和津贴；自己辞职，或因严重违纪被合法辞退的，一般没有补偿。',
    ],
  },
);
