/*
 * Holds invented figures for the sales board in the shapes that the service's answers end up in.
 * The summary is written with the service's field names and run through `pipelineSummary`, so it
 * gets the same stage rows as a real answer. Its totals cover the open stages alone: 24 + 14 + 8 +
 * 4 = 50, with the 2 won ones counted apart.
 */
import { pipelineSummary, type SalesAutomationEvent } from './api.ts';

/**
 * `time` is fixed text that no clock updates, so the order, newest first, has to be kept by hand.
 * The status is added below.
 */
const events: Omit<SalesAutomationEvent, 'status'>[] = [
  {
    type: 'onboarding',
    company: '衡岳律师事务所',
    description: '成交后接入引导包已推送，创建 6 项任务',
    time: '刚刚',
  },
  {
    type: 'icp_discovery',
    description: '发现 37 家目标律所，ICP 评分 ≥70 的共 22 家',
    time: '12分钟前',
  },
  {
    type: 'lead_intake',
    company: '青禾会计师事务所',
    description: 'BANT 评分 75/100，已推送销售',
    time: '28分钟前',
  },
  { type: 'call_coaching', description: '分析 3 通通话，Top3 改进点已生成', time: '1小时前' },
  {
    type: 'quote_gen',
    company: '远山建筑工程',
    description: '基于 CRM + 通话记录生成个性化提案脚本',
    time: '2小时前',
  },
];

/** Shown, and marked as such, while the service can't be reached. */
export const SALES_DEMO_DATA = {
  summary: pipelineSummary({
    stage_distribution: {
      qualification: 24,
      discovery: 14,
      proposal: 8,
      negotiation: 4,
      closed_won: 2,
    },
    stage_amounts: {
      qualification: 480_000,
      discovery: 420_000,
      proposal: 360_000,
      negotiation: 280_000,
      closed_won: 160_000,
    },
    total_value: 1_540_000,
    total_count: 50,
    ai_tasks_week: 38,
    human_tasks_week: 9,
    won_month: 2,
    won_amount_month: 160_000,
    is_demo: true,
  }),
  calls: {
    is_demo: true,
    total_calls: 47,
    today_calls: 8,
    connect_rate: '42.6%',
    positive_rate: '12.8%',
    top_outcomes: {
      connected_later: 12,
      no_answer: 10,
      connected_interested: 4,
      front_desk_blocked: 8,
      connected_demo: 2,
    },
  },
  nurture: {
    active_nurture: 23,
    stage_d1: 8,
    stage_d3: 6,
    stage_d7: 5,
    stage_d14: 4,
    matured_this_month: 3,
  },
  events: events.map((event) => ({ ...event, status: 'success' as const })),
};

/**
 * Taken from the demonstration figures, so a field added there extends the type too.
 */
export type NurtureStats = typeof SALES_DEMO_DATA.nurture;
