/*
 * Fixed wording and badge hues for audit projects, keyed by code, with one function that builds a
 * project's display title.
 */
import type { Hue } from '#page/ui/look/tone.ts';
import type { AuditProject } from './api.ts';

export const AUDIT_TYPE_LABELS = {
  internal: '内部审计',
  external: '外部审计',
  annual: '年度审计',
  ipo: 'IPO 审计',
  expense: '经费审计',
};

export const AUDIT_STATUS_TONES: Record<string, Hue> = {
  planning: 'info',
  fieldwork: 'warn',
  reporting: 'violet',
  completed: 'good',
};

export const AUDIT_OPINION_TYPES = [
  { value: 'unqualified', label: '无保留意见（标准意见）' },
  { value: 'qualified', label: '保留意见' },
  { value: 'adverse', label: '否定意见' },
  { value: 'disclaimer', label: '无法表示意见' },
];

/**
 * `unqualified` has no entry, so looking it up gives undefined.
 */
export const OPINION_WARNINGS = {
  qualified: '保留意见将影响 IPO 申报合规性，请提前与交易所沟通。',
  adverse: '否定意见通常导致 IPO 申请被否决，需重新审视财务数据。',
  disclaimer: '无法表示意见属于最严重情形，企业需全面整改后重新审计。',
};

export const FIRM_EXAMPLE = '例：明衡会计师事务所';
export const SIGNERS_EXAMPLE = '张三、李四';

/**
 * 甲 with the year 2024 becomes 甲（2024年）; a missing or zero year leaves the bare name.
 */
export const projectTitle = ({ name, fiscal_year }: AuditProject): string =>
  fiscal_year ? `${name}（${fiscal_year}年）` : name;
