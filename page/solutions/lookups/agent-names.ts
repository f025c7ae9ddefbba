import { lookUp } from '#page/ui/format/index.ts';

const NAMES = {
  finance: '财税',
  legal: '法律',
  hr: '人事',
  cost: '造价',
  pulmonary: '呼吸专科',
  sales: '销售',
  growth: '增长',
  invest: '投研',
  cs: '客服',
  insurance_cs: '保险客服',
  education: '教育',
  crossborder: '跨境',
  transcribe: '转写',
};

/** The field an agent works in; a kind that is new to us keeps its key. */
export const agentField = (kind: string): string => lookUp(NAMES, kind) ?? kind;
