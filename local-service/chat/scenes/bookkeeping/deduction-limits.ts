/*
 * Works out how much of each capped expense can be deducted before company income tax, and how
 * much is added back. Amounts are picked out of the question by the words next to them, and `rows`
 * turns them into the table. Business entertainment has two caps at once and is therefore handled
 * apart from `LIMITS`, where one share of one base is enough. `answer` repeats that calculation
 * for its headline, so a change to those shares belongs in both places.
 */
import { amountAfter, cents, yuan } from '#local-service/chat/facts.ts';
import { prose, type Scene } from '#local-service/chat/scene.ts';

/** What may be deducted of it; `of` names the figure that the share is taken from. */
const LIMITS: [name: string, words: string[], of: 'wages' | 'sales' | 'profit', share: number][] = [
  ['职工福利费', ['福利费'], 'wages', 0.14],
  ['工会经费', ['工会经费'], 'wages', 0.02],
  ['职工教育经费', ['教育经费'], 'wages', 0.08],
  ['广告费和业务宣传费', ['广告费', '宣传费', '广宣费'], 'sales', 0.15],
  ['公益性捐赠', ['捐赠', '捐款'], 'profit', 0.12],
];
/**
 * The keys are what `of` may hold in `LIMITS`; `name` is printed in the table and `words` are used
 * to find the figure.
 */
const BASES = {
  wages: { name: '工资薪金总额', words: ['工资薪金总额', '工资总额', '工资'] },
  sales: { name: '当年销售（营业）收入', words: ['营业收入', '销售收入', '收入', '销售额'] },
  profit: { name: '年度利润总额', words: ['利润总额', '利润'] },
};

function rows(text: string): string[] {
  const sales = amountAfter(text, BASES.sales.words);
  const meals = amountAfter(text, ['招待费', '招待']);
  const others = LIMITS.map(([name, words, of, share]) => {
    const base = amountAfter(text, BASES[of].words);
    const spent = amountAfter(text, words);
    // A base that is missing or zero leaves no limit, and both cells show a dash. With wages of
    // 1,000,000 and welfare of 150,000 the limit is 140,000 and 10,000 is added back.
    const limit = base && cents(base * share);
    // Spending below the limit adds back zero, never a negative sum.
    const over = limit && spent ? ` | ${yuan(cents(Math.max(0, spent - limit)))}` : ' | -';
    return `| ${name} | ${BASES[of].name}的 ${cents(share * 100)}% | ${limit ? yuan(limit) : '-'}${over} |`;
  });
  // The lower cap wins: for meals of 100,000 and sales of 10,000,000 the caps are 60,000 and
  // 50,000, so 50,000 is deductible.
  const mealLimit = meals && sales ? cents(Math.min(meals * 0.6, sales * 0.005)) : undefined;
  return [
    `| 业务招待费 | 发生额的 60%，且不超过收入的 5‰ | ${mealLimit ? yuan(mealLimit) : '-'} | ${mealLimit ? yuan(cents(meals! - mealLimit)) : '-'} |`,
    ...others,
  ];
}

export const deductionLimits: Scene = {
  kinds: ['finance'],
  words:
    '招待费 工会经费 教育经费 福利费 广告费 宣传费 广宣费 公益捐赠 扣除比例 扣除限额 税前扣除 纳税调整 调增',
  answer({ text }) {
    const sales = amountAfter(text, BASES.sales.words);
    const meals = amountAfter(text, ['招待费', '招待']);
    // Missing figures count as zero merely to keep the arithmetic going; `known` keeps those
    // results out of the headline.
    const [share, cap] = [cents((meals ?? 0) * 0.6), cents((sales ?? 0) * 0.005)];
    const known = meals && sales;
    return prose`${
      known
        ? `**业务招待费可以扣除 ${yuan(Math.min(share, cap))}，调增 ${yuan(cents(meals - Math.min(share, cap)))}。** 两个上限取小：发生额的 60% 是 ${yuan(share)}，收入的 5‰ 是 ${yuan(cap)}。`
        : '**工会经费 2%、职工福利费 14%、职工教育经费 8%，都按实际发放的工资薪金总额计算。** 其他常见的限额一起列在下面，写出金额的已经算好。'
    }

| 费用 | 税前扣除限额 | 可以扣除到 | 调增 |
|---|---|---:|---:|
${rows(text).join('\n')}

职工教育经费、广告费和业务宣传费超出的部分，可以结转以后年度扣除；公益性捐赠结转三年；福利费、工会经费和招待费超出的部分不能结转。化妆品制造或销售、医药制造和饮料制造企业的广宣费限额是 30%。`;
  },
  sources: [
    {
      title: '企业所得税法实施条例 第四十条至第四十四条',
      authority: '国务院',
      source_type: 'regulation',
      reliability: 'high',
      confidence: 0.95,
      retrieval_method: 'hybrid',
    },
  ],
  confidence: 0.94,
};
