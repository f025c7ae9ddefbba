/*
 * Answers when mainland annual reports and tax returns are due, by fixed text alone: no rule here
 * has a `figure`, so dates in the question don't alter the answer.
 */
import { HOW_LONG, type Rule } from './rule.ts';

/**
 * Widens HOW_LONG with words for dates. Joining `source` drops flags, which changes nothing as
 * HOW_LONG has none.
 */
const WHEN = new RegExp(`${HOW_LONG.source}|截止|几号|哪天|时间|之前|到期`);

/** When things are to be filed on the mainland. */
export const FILING_RULES: readonly Rule[] = [
  {
    id: 'file_annual_report',
    about: [/年报|工商年检|年度报告/, WHEN],
    not: /上市|审计/,
    text: '**营业执照的年报在每年 1 月 1 日至 6 月 30 日报送**，报上一年度的，在国家企业信用信息公示系统填写。逾期会被列入经营异常名录。\n\n依据：《企业信息公示暂行条例》第 8 条',
  },
  {
    id: 'file_income_tax',
    about: [/个税|个人所得税/, /汇算|年度申报|退税/, WHEN],
    text: '**个税综合所得年度汇算在次年 3 月 1 日至 6 月 30 日办理**，在个人所得税 App 上申报，多退少补。\n\n依据：《个人所得税法》第 11 条',
  },
  {
    id: 'file_company_tax',
    about: [/企业所得税|所得税汇算|汇算清缴/, /汇算|年度/, WHEN],
    text: '**企业所得税汇算清缴在年度终了后五个月内，即次年 5 月 31 日前完成。** 季度预缴在季度终了后 15 日内。\n\n依据：《企业所得税法》第 54 条',
  },
  {
    id: 'file_monthly',
    about: [/vat|增值税|季度预缴|报税|纳税申报|征期/, /申报|报税|征期/, WHEN],
    not: /香港/,
    text: '**按月或按季申报的税，在期满后 15 日内申报**，遇节假日顺延；小规模纳税人一般按季申报，即 1、4、7、10 月的 15 日前。\n\n依据：《增值税法》；《税收征收管理法实施细则》第 109 条。当月的具体截止日以税务局公布的为准。',
  },
];
