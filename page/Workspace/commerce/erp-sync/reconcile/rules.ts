/*
 * Defines the shape of a reconciliation rule, the default rules, and how the user's list is loaded
 * and saved. The schema is also the source of the type, so stored data and code cannot drift
 * apart.
 */
import * as z from 'zod/mini';
import { storedRecord } from '#page/files/stored-record.ts';

const limit = z.optional(z.number());

/**
 * Loose objects let keys that are not listed here pass through instead of stripping them.
 */
const rule = z.looseObject({
  id: z.string(),
  name: z.string(),
  description: z.string(),
  enabled: z.boolean(),
  /** "tolerance", "alert" or "auto_match". */
  type: z.string(),
  /** A limit that is missing or 0 switches its check off. */
  config: z.looseObject({
    tolerancePercent: limit,
    toleranceAbsolute: limit,
    alertThreshold: limit,
    matchField: z.optional(z.string()),
  }),
});

export type ReconciliationRule = z.infer<typeof rule>;

/**
 * The percentage is in percent, not a fraction: 0.5 allows 5.01 on a GMV of 1002. Tolerances
 * include their limit, while the alert needs more than its threshold, measured on the larger of
 * the two differences.
 */
export const reconRuleDefaults: ReconciliationRule[] = [
  {
    id: 'gmv_tolerance',
    name: 'GMV 容差自动匹配',
    description: '内外部 GMV 差异在 0.5% 以内自动标记为"已核验"',
    enabled: true,
    type: 'tolerance',
    config: { tolerancePercent: 0.5 },
  },
  {
    id: 'commission_tolerance',
    name: '佣金容差自动匹配',
    description: '内外部佣金差异在 100 元以内自动标记为"已核验"',
    enabled: true,
    type: 'tolerance',
    config: { toleranceAbsolute: 100 },
  },
  {
    id: 'large_diff_alert',
    name: '大额差异预警',
    description: '差异超过 5000 元自动触发预警通知',
    enabled: true,
    type: 'alert',
    config: { alertThreshold: 5000 },
  },
  {
    id: 'auto_month_match',
    name: '按月自动汇总匹配',
    description: '自动按品牌+月份汇总 ERP 订单数据用于对账',
    enabled: true,
    type: 'auto_match',
    config: { matchField: 'month' },
  },
];

export const { read: loadReconRules, write: saveReconRules } = storedRecord<ReconciliationRule[]>({
  key: 'kiv-recon-rules',
  name: '对账规则',
  schema: z.array(rule),
  // Gives the shared array itself, not a copy, so an edit has to build a new list.
  fallback: () => reconRuleDefaults,
});
