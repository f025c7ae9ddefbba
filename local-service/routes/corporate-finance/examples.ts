export const DEMO_COMPANY = { id: 'demo-company', name: '远川科技股份有限公司' };

/** Begins every verdict and text that a user might take for advice. */
export const EXAMPLE = '【演示示例】';

export const SIMPLIFIED = '以上按简化的门槛比对所填数字，不构成专业意见，请以现行规则为准。';

export const wan = (amount: number) => `${amount.toLocaleString('zh-CN')} 万元`;

export const numbered = (lines: string[]) =>
  lines.map((line, index) => `${index + 1}. ${line}`).join('\n');

/** Text of a condition → whether it is met; undefined where its figure wasn't entered. */
export type Conditions = Record<string, boolean | undefined>;

const withVerdict = (verdict: boolean | undefined) => (conditions: Conditions) =>
  Object.keys(conditions).filter((text) => conditions[text] === verdict);

export const met = withVerdict(true);
export const unmet = withVerdict(false);
export const undecided = withVerdict(undefined);

export const NOT_ENTERED = '未填写';

export const reaches = (figure: number | undefined, least: number): boolean | undefined =>
  figure === undefined ? undefined : figure >= least;
