/*
 * Answers two demo queries about expert usage costs with figures worked out on the spot, so the
 * same question gets the same amounts. Both routes start from a daily call count derived from the
 * expert kind and turn calls into tokens and yuan through one shared function, which keeps totals,
 * breakdown and trend in proportion.
 */
import { hoursAgo } from '#local-service/core/records.ts';
import { routes } from '#local-service/http/routes.ts';

const EXPERTS = new Map(
  Object.entries({
    finance: '财务',
    legal: '法律',
    hr: '人事',
    cost: '造价',
    sales: '销售',
    cs: '客服',
    growth: '增长',
    invest: '投资',
    pulmonary: '呼吸科',
    education: '教育',
    insurance_cs: '保险',
    transcribe: '转写',
  }),
);
/**
 * A period that is missing or not listed here counts as 30 days.
 */
const DAYS = new Map(Object.entries({ today: 1, week: 7, month: 30, all: 120 }));
/**
 * Three names to a group, because the shares below are 3/6, 2/6 and 1/6 of the total.
 */
const GROUPS = new Map(
  Object.entries({
    action: ['专家咨询', '文档生成', '知识检索'],
    workflow_step: ['资料整理', '分析计算', '结果复核'],
  }),
);

/** Nothing is billed here: each kind of expert has a made-up, steady number of calls a day. */
const callsADay = (kind: string) => 6 * (1 + (kind.charCodeAt(0) % 5));

const spent = (call_count: number) => ({
  call_count,
  tokens_in: call_count * 1800,
  tokens_out: call_count * 600,
  total_tokens: call_count * 2400,
  cost_yuan: (call_count * 48) / 1000,
});

export const billingRoutes = routes({
  'GET /api/{kind}/billing/cost-attribution': ({ path, query }) => {
    // For finance, "f" is 102, so 6 * (1 + 2) = 18 calls a day and 540 a month, or 25.92 yuan. The
    // factor 6 keeps the shares whole: 270, 180 and 90.
    const calls = callsADay(path.kind) * (DAYS.get(query.get('period') ?? '') ?? 30);
    const { cost_yuan, total_tokens } = spent(calls);
    // Half, a third and a sixth.
    const parts = GROUPS.get(query.get('group_by') ?? '')?.map((name, index) => ({
      dimension: `${name}（演示）`,
      ...spent((calls * (3 - index)) / 6),
    }));
    return {
      total_cost_yuan: cost_yuan,
      total_tokens,
      total_calls: calls,
      is_demo: true,
      breakdown: parts ?? [
        { dimension: `${EXPERTS.get(path.kind) ?? ''}专家（演示）`, ...spent(calls) },
      ],
    };
  },
  'GET /api/{kind}/billing/cost-trend': ({ path }) => ({
    trend: [-2, 3, -4, 1, 5, -3, 0].map((more, index) => ({
      date: hoursAgo((6 - index) * 24).slice(0, 10),
      ...spent(callsADay(path.kind) + more),
    })),
  }),
});
