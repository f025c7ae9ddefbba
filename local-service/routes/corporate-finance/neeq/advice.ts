/*
 * Builds two text answers, a checklist for the annual report and a reply to a tax question, from
 * fixed sentences. Nothing is looked up elsewhere: form fields switch steps on or off, and a
 * question is matched by keywords. Both functions throw through requiredText when their mandatory
 * text is blank.
 */
import { textOf } from '#local-service/http/routes.ts';
import { EXAMPLE, numbered } from '../examples.ts';
import { figureOf, lastYear, requiredText } from '../fields.ts';

const NO_ADVICE = '本内容不构成专业意见，请以现行规则和主管机关的口径为准。';

export function annualGuide(body: Record<string, unknown>) {
  const company = requiredText(body['company_name'], '企业名称');
  // A year that is empty, 0 or sent as text falls back to last year; the deadline is then set in
  // the year after it.
  const year = figureOf(body['fiscal_year']) || lastYear();
  const isBasic = body['layer'] === 'basic';
  const [industry, events] = [
    textOf(body['industry']).trim(),
    textOf(body['special_events']).trim(),
  ];
  const steps = [
    '与会计师事务所确定审计安排，预约披露时间。',
    '编制财务报表及附注，核对关联交易、对外担保和资金占用。',
    `撰写管理层讨论与分析${industry && `，说明${industry}行业的经营情况和风险`}。`,
    ...(events ? [`在重大事件部分披露：${events}`] : []),
    ...(isBasic ? [] : ['披露内部控制情况，准备年度报告说明会。']),
    '提交董事会审议，由董事和高级管理人员签署书面确认意见。',
  ];
  return {
    deadline: `${year + 1}年4月30日`,
    audit_requirement: `须经符合《证券法》规定的会计师事务所审计${isBasic ? '' : '，并沟通关键审计事项'}`,
    guide: `${EXAMPLE}${company}${year}年年报编制清单\n${numbered(steps)}\n\n${NO_ADVICE}`,
  };
}

/**
 * The first match wins, so the broad 转让 stands last: a question on 激励 that also mentions 转让 gets
 * the answer on incentives.
 */
const ANSWERS: [topic: RegExp, points: string[]][] = [
  [
    /小微|小型微利/,
    [
      '挂牌本身不影响小型微利企业的资格。',
      '须从事非限制和禁止的行业，且年应纳税所得额不超过 300 万元、从业人数不超过 300 人、资产总额不超过 5,000 万元。',
      '融资后资产总额容易超限，应逐季核对。',
    ],
  ],
  [
    /定增|定向增发/,
    [
      '收到的增资款计入股本和资本公积，不属于应税收入。',
      '股本和资本公积的增加额按万分之二点五缴纳印花税。',
      '股东以非货币性资产认购的，须另行确认转让所得。',
    ],
  ],
  [
    /分红|股息/,
    [
      '个人股东按持股期限适用差别化政策。',
      '不超过 1 个月的，全额计税，税率 20%；超过 1 个月、不超过 1 年的，减按 50% 计入应纳税所得额。',
      '超过 1 年的，暂免征收个人所得税。',
    ],
  ],
  [
    /激励|限制性股票/,
    [
      '挂牌公司适用非上市公司的股权激励政策。',
      '符合条件并向主管税务机关备案的，可递延至转让股权时纳税。',
      '届时按财产转让所得适用 20% 的税率。',
    ],
  ],
  [
    /转让/,
    [
      '价格明显偏低且无正当理由的，税务机关可以核定转让收入。',
      '个人转让原始股按财产转让所得缴纳 20% 的个人所得税。',
      '低价转让给员工或客户的，还须判断是否构成股份支付。',
    ],
  ],
];

export function taxAnswer(body: Record<string, unknown>): string {
  const question = requiredText(body['question'], '问题');
  const [, points] = ANSWERS.find(([topic]) => topic.test(question)) ?? [];
  return points
    ? `${EXAMPLE}\n${numbered(points)}\n\n${NO_ADVICE}`
    : `${EXAMPLE}演示服务只备有「快速提问」中五个问题的示例回答，无法解答这个问题。`;
}
