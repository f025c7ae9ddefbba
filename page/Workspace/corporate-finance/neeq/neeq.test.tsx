/*
 * Drives the services' panel as a user would, against a stubbed service, and checks both the
 * bodies sent and the text shown. The table covers the form-based services; the tests after it
 * cover a verdict that is missing from the answer, a refused request, and answers that arrive out
 * of order. `stubService` may be called again within a test, and requests made after that get the
 * new answers.
 */
import { expect, test } from 'vitest';
import { eventually, field, press, shown, type } from '#page/testing/mount.tsx';
import { openPanel, pressAndSettle, settled } from '#page/testing/open-panel.tsx';
import { deferred, refusal, stubService } from '#page/testing/stub-service.ts';
import { fill } from '../shared/testing.ts';

async function open(service: string) {
  await openPanel('neeq', 'finance-tax-service');
  await press(service);
}

// `body` names only the fields of interest, among them defaults that the user never touched. The
// figures pin the conversions: 50.7 people are sent as 50, 11.9 months as 11, an empty decimal as
// 0 and a cleared year as null.
test.each([
  {
    service: '挂牌条件评估',
    action: '评估挂牌条件',
    fields: { 股东人数: '50.7', 上年净利润: '600' },
    body: {
      shareholder_count: 50,
      operating_years: 3,
      revenue_y1: 0,
      is_joint_stock: false,
      extra_context: '',
    },
    answer: /已满足财务条件.*主体资格问题.*• 尚未完成股份制改造/,
  },
  {
    service: '创新层评分',
    action: '评分创新层资格',
    fields: {
      '上上年净利润（万元）': '1000',
      '上年净利润（万元）': '1200.5',
      '股本总额（万元）': '5000',
    },
    body: { current_layer: 'basic', net_profit_y2: 1200.5 },
    answer:
      /满足创新层条件（盈利型）.*盈利型成长型两年平均营业收入: 0 万元 \| .*市值型日均市值: 未填写/,
  },
  {
    service: '北交所转板评估',
    action: '评估北交所转板准备度',
    fields: {
      创新层挂牌月数: '11.9',
      '近期日均市值（万元）': '20000',
      '上年净利润（万元）': '2500',
    },
    body: { months_in_innovation_layer: 11, net_assets: 0 },
    answer: /财务标准已满足，前置条件待完善• 挂牌仅 11 个月/,
  },
  {
    service: '北交所转板评估',
    action: '评估北交所转板准备度',
    fields: { 创新层挂牌月数: '14', '上年净利润（万元）': '2500' },
    body: { avg_market_cap_wan: 0 },
    answer:
      /尚不具备条件，预计差距约 12 个月.*• 市值未填写.*标准一：市值 \+ 净利润市值未填写标准二.*增长率须达到 30%；市值未填写/,
  },
  {
    service: '年报编制指引',
    action: '生成年报编制指引',
    fields: { 报告年度: '' },
    body: { layer: 'basic', fiscal_year: null, industry: '' },
    answer: /披露截止：\d{4}年4月30日 · 审计要求：.*青禾/s,
  },
])(
  '$service sends its figures and shows the verdict',
  async ({ service, action, fields, body, answer }) => {
    await open(service);
    // The list fills as requests go out, so it can be read again after each press.
    const sent = stubService();
    await pressAndSettle(action);
    expect(shown()).toContain('请填写企业名称');
    // The first press comes before a name is filled in, so it must end in the message without a
    // request.
    expect(sent).toEqual([]);

    await fill({ '企业名称 *': '青禾', ...(fields as object) });
    await pressAndSettle(action);
    // As the press without a name sent nothing, the first request is the one with the filled form.
    expect(sent[0]!.body).toMatchObject(body);
    // No row fills this optional field, so it must be absent, not 0 or null.
    expect(sent[0]!.body).not.toHaveProperty('avg_market_cap_3m');
    expect(shown()).toMatch(answer);
    // Entries whose key starts with `required` are dropped from a standard's details and must not
    // reach the screen.
    expect(shown()).not.toContain('required');
  },
);

// The stubbed answer leaves out `met` and `any_standard_met`. Both must read as false, which leads
// to the headline with the gap of 6 months.
test('a standard without a verdict is not met, and the headline stands', async () => {
  await open('北交所转板评估');
  stubService({
    '*/bse-readiness': {
      overall_ready: false,
      estimated_gap_months: 6,
      standard_results: [{ standard_name: '标准一', gap_description: '净利润不足' }],
    },
  });
  await fill({ '企业名称 *': '青禾' });
  await pressAndSettle('评估北交所转板准备度');
  expect(shown()).toMatch(/尚不具备条件，预计差距约 6 个月.*标准一净利润不足/);
  // The mark's label carries the verdict, which the visible text alone doesn't show.
  expect(document.querySelector('li [role=img]')?.getAttribute('aria-label')).toBe('未满足');
});

test('a refusal takes the old verdict away and keeps the figures', async () => {
  await open('创新层评分');
  await fill({ '企业名称 *': '青禾', '股本总额（万元）': '800' });
  await pressAndSettle('评分创新层资格');
  // Set up only after the first press, so a verdict is already on screen when the refusal comes.
  stubService({ '*': refusal(429, '今日额度已用完') });
  await pressAndSettle('评分创新层资格');
  expect(shown()).toContain('今日额度已用完');
  expect(shown()).not.toContain('三套标准详情');
  expect(field('股本总额（万元）').value).toBe('800');
});

test('the tax desk shows the answer to the newest question, whichever comes last', async () => {
  await open('财税专项问答');
  // Holds back the first answer until the second has been shown.
  const late = deferred();
  const first = stubService({ '*': late.promise });
  await press('定向增发（定增）的税务处理是怎样的？');
  await eventually(() => expect(shown()).toContain('咨询中…'));
  // `toEqual` is exact here: with no background typed, `company_context` must not be in the body.
  expect(first[0]!.body).toEqual({ question: '定向增发（定增）的税务处理是怎样的？' });

  // Replaces the held stub, so the second question is answered while the first still waits.
  stubService();
  await type('企业背景（可选，如：创新层/制造业/500人）', '创新层');
  await press('挂牌公司分红给个人股东要缴多少税？');
  await eventually(() => expect(shown()).toContain('持股期限'));
  late.resolve({ answer: '迟到的回答' });
  // Needed before the checks: without it, the late answer would be absent merely because it hadn't
  // been handled yet, and the test would pass for the wrong reason.
  await settled();
  expect(shown()).toContain('持股期限');
  expect(shown()).not.toContain('迟到的回答');
});
