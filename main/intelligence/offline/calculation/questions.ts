import type { CalculatorName } from '#bridge/calculators/index.ts';
import type { OfflineAgent } from '#bridge/records/inference.ts';

/** How people speak of a calculator. */
interface Question {
  kind: OfflineAgent;
  /** Words that speak for it when a question is sorted to an expert. */
  words: readonly string[];
  topic?: string;
  /** All that `/calc 个税`, `/诉讼费` and the like may call it. */
  called?: RegExp;
  /** Questions that are calculated: they show how to ask. */
  examples?: readonly string[];
  /** What is to be known even without a figure. */
  note?: string;
}

export const QUESTIONS: { readonly [Name in CalculatorName]: Question } = {
  calc_iit: {
    kind: 'finance',
    words: ['个税', '个人所得税', '工资扣税', '年终奖', '月薪', '税后'],
    topic: '个税',
    called: /^(?:个税|个人所得税)(?:计算)?$/,
    examples: ['月薪 2 万，个税多少', '年终奖 5 万，个税多少'],
  },
  calc_vat: {
    kind: 'finance',
    words: ['VAT', '进项', '销项', '抵扣'],
    topic: '增值税',
    called: /^(?:增值税|VAT)(?:计算)?$/i,
    examples: [
      '小规模纳税人，这个季度收入 40 万，增值税多少',
      '销项税额 10.4 万，进项税额 5.2 万，增值税多少',
      '一般纳税人餐厅，不含税收入 100 万，增值税多少',
    ],
  },
  calc_litigation_fee: {
    kind: 'legal',
    words: ['诉讼费', '受理费', '标的额'],
    topic: '诉讼费',
    called: /^(?:诉讼费|受理费)(?:计算)?$/,
    examples: ['标的额 50 万的诉讼费', '对方欠我 15 万货款，起诉要多少诉讼费'],
    note: '劳动争议每件 10 元。',
  },
  calc_labor_compensation: {
    kind: 'legal',
    words: ['N+1', '2N', '经济补偿', '赔偿金', '辞退补偿'],
    topic: '补偿金',
    called: /^(?:补偿金|经济补偿金?|赔偿(?:金|计算)?)$/,
    examples: [
      '月薪 8000，工作 3 年，被辞退能赔多少',
      '公司裁员，月薪 1 万，工作 3 年，经济补偿多少',
    ],
  },
  calc_statute: {
    kind: 'legal',
    words: ['诉讼时效', '还能起诉', '过期'],
    topic: '诉讼时效',
    called: /^(?:诉讼)?时效(?:查询)?$/,
  },
  calc_cost_fee: {
    kind: 'cost',
    words: ['取费', '费率', '管理费', '利润率', '规费'],
    topic: '取费',
    called: /^取费(?:计算)?$/,
    examples: ['直接费 100 万的取费'],
  },
  calc_cost_tax: {
    kind: 'cost',
    words: ['税金', '建安税金', 'VAT'],
    topic: '税金',
    called: /^(?:建安)?税金(?:计算)?$/,
    examples: ['合同额 100 万，一般计税，建安税金多少'],
  },
  calc_cost_estimate: {
    kind: 'cost',
    words: ['估算', '单方造价', '每平米', '概算'],
    topic: '造价估算',
    called: /^(?:造价)?估算$/,
    examples: ['1000 平方米住宅的造价估算'],
  },
  // These need findings and measurements, more than a sentence tells.
  calc_clinical_score: {
    kind: 'pulmonary',
    words: ['CURB-65', 'CAT', 'mMRC', 'BODE', 'Wells', 'SOFA', 'Light', '评分'],
    topic: '临床评分',
    called: /^临床评分$/,
  },
  calc_pft: { kind: 'pulmonary', words: ['FEV1', 'FVC', '肺功能', '肺活量', '通气'] },
  calc_ventilator: {
    kind: 'pulmonary',
    words: ['呼吸机', 'PEEP', '潮气量', '频率', '通气模式'],
  },
};

export const ALL_QUESTIONS = Object.entries(QUESTIONS);
