/*
 * Explains a discounted cash flow valuation with an invented company. The question is not read.
 * The headline, the table and the result beside the Python sample all come from discounted, so
 * they agree with each other. The growth and discount rates in the prose are plain text and have
 * to be changed together with the arguments.
 */
import { prose, type Scene } from '#local-service/chat/scene.ts';

const YEARS = 5;
/**
 * The answer repeats this 2 % and the five years as plain text in its prose, its formula and the
 * Python defaults.
 */
const LASTING_GROWTH = 0.02;
const FIRST_CASH = 4.2;

/** Value in 亿元 of a cash flow that grows for five years and then lastingly by 2 %. */
export function discounted(growth: number, wacc: number): number {
  let value = 0;
  let cash = FIRST_CASH;
  for (let year = 1; year <= YEARS; year++) {
    // The first year earns FIRST_CASH unchanged, so five years hold four growth steps: at 8 %, 4.2
    // becomes about 5.71 in year five.
    if (year > 1) cash *= 1 + growth;
    value += cash / (1 + wacc) ** year;
  }
  // Here `cash` is that of the last year. The terminal value is a perpetuity seen from the end of
  // that year, so it is discounted by YEARS. `wacc` must be above LASTING_GROWTH, or the divisor
  // becomes zero or negative. At 8 % and 9 % the two parts are about 18.9 + 54.1 = 73.0.
  return value + (cash * (1 + LASTING_GROWTH)) / (wacc - LASTING_GROWTH) / (1 + wacc) ** YEARS;
}

const value = (growth: number, wacc: number) => discounted(growth, wacc).toFixed(1);

export const valuation: Scene = {
  kinds: ['invest', 'finance'],
  words: '估值 股票 市盈率 dcf 现金流折现 个股 研报 投资价值 市净率 财报 行业分析 茅台',
  answer:
    () => prose`本机服务没有行情数据，下面用虚构的「示例制造」演示估值方法，**不针对任何一家上市公司**。

**结论：合理价值约 ${value(0.08, 0.09)} 亿元。**假设第一年自由现金流 ${FIRST_CASH} 亿元，五年内每年增长 8%，之后永续增长 2%，折现率 9%。

> 价值 = 前五年自由现金流的现值之和 + 终值的现值；终值 = 第五年现金流 × (1 + 2%) ÷ (9% − 2%)

**假设变一点，价值变多少**（亿元）

| 增长率 \\ 折现率 | 8% | 9% | 10% |
|---|---:|---:|---:|
| 5% | ${value(0.05, 0.08)} | ${value(0.05, 0.09)} | ${value(0.05, 0.1)} |
| 8% | ${value(0.08, 0.08)} | ${value(0.08, 0.09)} | ${value(0.08, 0.1)} |
| 11% | ${value(0.11, 0.08)} | ${value(0.11, 0.09)} | ${value(0.11, 0.1)} |

折现率差一个百分点，价值就差一成以上。所以先确认商业模式能不能持续，再去调小数点。

**三个可以推翻这个判断的信号**

1. 应收账款连续两个季度增长快于收入
2. 毛利率下降，而公司解释不清原因
3. 大客户占比超过 40%，并且合同一年一签

用 Python 复算：

~~~python
def dcf(cash, growth, wacc, lasting=0.02, years=5):
    flows = [cash * (1 + growth) ** t for t in range(years)]
    value = sum(f / (1 + wacc) ** (t + 1) for t, f in enumerate(flows))
    return value + flows[-1] * (1 + lasting) / (wacc - lasting) / (1 + wacc) ** years

print(round(dcf(${FIRST_CASH}, 0.08, 0.09), 1))  # ${value(0.08, 0.09)}
~~~`,
  sources: [
    {
      title: '示例制造 2025 年度财务模型（虚构）',
      authority: '演示资料',
      source_type: 'research',
      reliability: 'low',
      confidence: 0.55,
      retrieval_method: 'vector',
    },
    {
      title: '示例行业景气跟踪（虚构）',
      authority: '演示资料',
      source_type: 'research',
      reliability: 'low',
      confidence: 0.48,
      expired: true,
    },
  ],
  confidence: 0.46,
  team: {
    mode: 'fan_out',
    experts: [
      { id: 'value', label: '估值专家', ms: 1200 },
      { id: 'industry', label: '行业专家', ms: 900 },
      { id: 'risk', label: '风险专家', ms: 1500 },
    ],
  },
};
