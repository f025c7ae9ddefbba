/*
 * Holds the wording for income tax and VAT questions, and the wage wording that compensation
 * questions share. Small pattern pieces are built first and then set into the labels and the words
 * allowed beside them, so a change to one piece reaches several patterns. The single piece of
 * logic is decides for VAT, which compares the told sales with the exemption limits to find out
 * whether one more answer is needed.
 */
import {
  VAT_EXEMPT_MONTHLY,
  VAT_EXEMPT_QUARTERLY,
  VAT_RATE_OF_SALES,
} from '../../../../calc/rates/vat.ts';
import { ANY_PARTY, PERSON } from '../everyday-words.ts';
import type { Questions } from '../question.ts';

/**
 * Ungrouped alternatives: each use wraps them in (?:…). 收入 counts as a wage only together with a
 * month or a year, because loosely below leaves it out.
 */
const PAY = '工资|薪水|薪资|收入';
const A_MONTH = '每个?月|一个月';

/**
 * The label names the month itself, while loosely takes a bare 工资, which is clear for small
 * amounts only. So 工资 8000 一个月 is read as 8000 × 12 = 96000 a year, but 工资 30 万 leads to the
 * question whether it is monthly or yearly. Compensation uses this object too, so a change here
 * affects both calculators.
 */
export const SAYS_WAGE = {
  name: '月薪或年薪',
  label: `(?:税前)?(?:月薪|月入|月(?:${PAY})|(?:${A_MONTH})的?(?:${PAY})|(?:${PAY})(?:${A_MONTH})|(?:前(?:12|十二)个月)?的?月?平均工资)(?:税前)?`,
  loosely: '(?:税前)?(?:工资|薪水|薪资)(?:税前)?',
  ofOne: true,
} as const;
/**
 * There is no loosely here: the year has to be said. Kept as an input of its own, 年薪 30 万 stays
 * 300000 for the tax instead of being multiplied by twelve.
 */
export const SAYS_YEARLY_WAGE = {
  name: '年薪',
  label: `(?:税前)?(?:年薪|年入|年(?:${PAY})|(?:全年|每年|一年)的?(?:${PAY})|(?:${PAY})(?:每年|一年))(?:税前)?`,
  ofOne: true,
} as const;
/** Beside a wage: 工资 8000 一个月, 每月 2 万的工资 */
export const PER_MONTH = `(?<=[\\d万千元块])(?:/月|${A_MONTH})|(?:${A_MONTH})(?=\\d)`;

/**
 * Already grouped, so it can stand directly before a lookahead or another word.
 */
const COMPANY = '(?:公司|单位|工厂|老板)';
/** What a company does in a question about one wage. Were it to pay the tax, the tax would be another. */
const PAYS_A_WAGE = [
  `(?:${COMPANY}|我)(?:每个?月)?给(?=(?:${PERSON})(?:开|发)?的?(?:月薪|年薪|工资|年终奖))`,
  `(?:我们)?${COMPANY}的?(?=员工|职工|职员|雇员|工人|经理|会计|财务|高管|主管)`,
  `${COMPANY}(?=(?:每个?月|要|会|应该?|得|给|帮|替|我)*代?扣)`,
  '我(?:每个?月|要|应该?|得)*代扣',
  `在(?:一家|这家)?${COMPANY}(?=上班|打工|做)`,
  '付(?=多少|几多)|(?:开|发)(?=的?(?:月薪|年薪|工资))',
  '(?:一共|总共|合共|共)(?=(?:要|得|会|应该?)*(?:交|缴|扣|多少|几多))',
].join('|');

/**
 * The value goes into the pattern unescaped. Whole numbers are fine, but the point of a decimal
 * would match any character.
 */
const percent = (value: number): string => `${value}(?:%|个点|个百分点|点)`;

/**
 * For income tax, the deductions are monthly and stand only in the way that starts from a monthly
 * wage. 年薪 20 万 with 社保 1500 therefore fits no way, and neither does a wage together with a bonus.
 * For VAT, sales without tax and amounts including tax have separate ways, and purchases are
 * accepted only with sales and a stated rate.
 */
export const finance: Pick<Questions, 'calc_iit' | 'calc_vat'> = {
  calc_iit: {
    kind: 'finance',
    words: ['个税', '个人所得税', '工资扣税', '年终奖', '月薪', '税后'],
    topic: '个税',
    reads: {
      examples: ['月薪 2 万，个税多少', '年终奖 5 万，个税多少'],
      subject: '个税|个人所得税|个所税',
      says: {
        salary: SAYS_WAGE,
        yearly: SAYS_YEARLY_WAGE,
        bonus: {
          name: '年终奖',
          label: '发?(?:年终奖金?|年终一次性奖金|全年一次性奖金)[发拿]?了?',
        },
        insurance: {
          name: '每月社保公积金',
          // What the employer pays is no deduction.
          label:
            '(?<!(?:公司|单位|企业|老板)[^\\p{P}扣]{0,4})(?:每个?月)?(?:个人)?[扣交缴]?(?:[五三]险一金|社保(?:[和加]?公积金)?|公积金)(?:个人)?(?:部分)?共?[扣交缴]?了?',
          adds: true,
        },
        deduction: { name: '每月专项附加扣除', label: '(?:每个?月)?(?:专项)?附加扣除' },
      },
      ways: [['salary', 'insurance?', 'deduction?'], ['yearly'], ['bonus']],
      // 一年 may stand before the tax, not behind a wage, where it would say what the wage is for.
      beside: `${PAYS_A_WAGE}|${PER_MONTH}|上班|返工|打工|代?扣代?缴?|(?<=个税|个人所得税)(?:${A_MONTH})|(?:${A_MONTH}|每年|一年|全年)(?=(?:大概|大约|一共|总共|要|应该?|得|会)*的?(?:[交缴扣纳]|个税|个人所得税))`,
    },
  },
  calc_vat: {
    kind: 'finance',
    words: ['VAT', '进项', '销项', '抵扣'],
    topic: '增值税',
    reads: {
      examples: [
        '餐饮店销售额 100 万，增值税多少',
        '销售额 100 万、进项 60 万，税率 13%，增值税多少',
        '小规模纳税人季度收入 40 万，征收率 1%，增值税多少',
      ],
      // 土地增值税 is another tax.
      subject: 'vat|(?<!土地)增值税',
      says: {
        sales: {
          name: '销售额',
          label:
            '(?:不含税)?(?:销售额|营业额|收入|营收|营业收入|销售收入|服务收入|销项(?:金额)?)(?:不含税)?|不含税(?:价|金额)?',
        },
        amount: {
          name: '价税合计',
          label:
            '价税合计|含税(?:金额|价|销售额|营业额|收入|营业收入|销售收入)|(?:销售额|营业额|收入)含税',
        },
        purchases: { name: '进项金额', label: '进项(?:金额)?' },
        rate: {
          name: '税率（13%、9% 或 6%）',
          choices: { '0.13': percent(13), '0.09': percent(9), '0.06': percent(6) },
        },
        goods: { name: '卖的是什么，或者税率（13%、9%、6%）', choices: VAT_RATE_OF_SALES },
        levy: { name: '征收率（1% 或 3%）', choices: { '0.03': percent(3), '0.01': percent(1) } },
        general: { name: '一般纳税人', choices: { yes: '一般纳税人' } },
        taxpayer: {
          name: '一般纳税人还是小规模纳税人',
          choices: { small: '小规模(?:纳税人|企业|公司)?' },
        },
        period: {
          name: '是一个季度还是一个月',
          choices: {
            quarterly: '(?:一个|这个|本|上个?|每个?)?季度?|第?[一二三四1-4]季度',
            monthly: '(?:一个|这个|本|上个?|每个?)?月|(?:1[0-2]|[1-9])月份?',
          },
        },
      },
      ways: [
        ['sales', 'goods', 'general?', 'period?'],
        ['sales', 'rate', 'goods?', 'purchases?', 'general?', 'period?'],
        ['amount', 'goods', 'general?', 'period?'],
        ['amount', 'rate', 'goods?', 'general?', 'period?'],
        ['taxpayer', 'sales', 'period', 'levy?', 'goods?'],
        ['taxpayer', 'amount', 'period', 'levy?', 'goods?'],
      ],
      beside: `${ANY_PARTY}|不含税|税率|征收率?|适用|开票?|做|卖|销售|经营|行业|生意|业务|服务|店`,
      // Small-scale taxpayers are exempt up to a limit, and pay by a rate of their own above it.
      decides: ({ taxpayer, general, rate, amount, sales = amount, levy, period }) => {
        // A period that was not told is measured by the monthly limit. Sales fall back to amount
        // in the parameters, so a figure including tax is compared as it stands.
        const limit = period === 'quarterly' ? VAT_EXEMPT_QUARTERLY : VAT_EXEMPT_MONTHLY;
        // A small-scale taxpayer above the limit has to tell the levy rate: 40 万 in a quarter asks
        // for it, while 28 万 is calculated without. Missing sales become NaN, and the comparison
        // is then false.
        if (taxpayer) return !levy && Number(sales) > limit ? 'levy' : undefined;
        // Up to the limit, the kind of taxpayer decides whether tax is due, so it is asked for.
        // 一般纳税人 or a stated rate settles that already.
        return !general && !rate && Number(sales) <= limit ? 'taxpayer' : undefined;
      },
    },
  },
};
