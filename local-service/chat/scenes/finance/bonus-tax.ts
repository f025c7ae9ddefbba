/*
 * Works out the tax on a year-end bonus that is taxed separately from salary, and warns when a
 * smaller bonus would leave more in hand. The amount comes from the question, or is 50,000 as an
 * example. bonusTax does the reckoning for both the answer and the comparison in better.
 */
import { cents, firstAmount, yuan } from '#local-service/chat/facts.ts';
import { prose, type Scene } from '#local-service/chat/scene.ts';

/** 按月换算后的综合所得税率表 */
const MONTHLY: [upTo: number, rate: number, quick: number][] = [
  [3_000, 0.03, 0],
  [12_000, 0.1, 210],
  [25_000, 0.2, 1_410],
  [35_000, 0.25, 2_660],
  [55_000, 0.3, 4_410],
  [80_000, 0.35, 7_160],
  [Infinity, 0.45, 15_160],
];

/**
 * A twelfth of the bonus picks the rate, but the rate then applies to the whole bonus and the
 * quick deduction comes off only once. The tax therefore jumps at each limit: 36,000 costs 1,080,
 * while 36,001 costs 3,390.10.
 */
function bonusTax(bonus: number) {
  // A sum exactly on a limit stays in the lower bracket, and the Infinity row catches all higher
  // ones.
  const step = MONTHLY.findIndex(([upTo]) => bonus / 12 <= upTo);
  const [, rate, quick] = MONTHLY[step]!;
  return { step, rate, quick, tax: cents(bonus * rate - quick) };
}

/** A little more bonus can leave less in the hand: the nearest sum below that leaves more, if any. */
function better(bonus: number) {
  const { step, tax } = bonusTax(bonus);
  // The highest bonus of the bracket below, or 0 in the lowest bracket, which has nothing beneath
  // it. For 36,001 it is 36,000, which leaves 34,920 against 32,610.90.
  const below = step > 0 ? MONTHLY[step - 1]![0] * 12 : 0;
  const kept = below - bonusTax(below).tax;
  return below > 0 && kept > bonus - tax ? { below, kept: cents(kept) } : undefined;
}

export const yearEndBonus: Scene = {
  kinds: ['finance', 'hr'],
  words: '年终奖 全年一次性奖金 年终双薪 年底奖金 十三薪 13薪',
  reckons: true,
  answer({ text }) {
    const stated = firstAmount(text);
    const bonus = stated ?? 50_000;
    const { rate, quick, tax } = bonusTax(bonus);
    const trap = better(bonus);
    return prose`${stated ? '' : `你没有写金额，下面用 ${yuan(bonus)} 举例。`}**年终奖 ${yuan(bonus)} 单独计税，个税 ${yuan(tax)}，到手 ${yuan(cents(bonus - tax))}。**

| 步骤 | 计算 | 结果 |
|---|---|---:|
| 除以 12 找税率 | ${yuan(bonus)} ÷ 12 = ${yuan(cents(bonus / 12))} | ${cents(rate * 100)}%，速算扣除数 ${quick.toLocaleString('en-US')} |
| 应纳税额 | ${yuan(bonus)} × ${cents(rate * 100)}% − ${quick.toLocaleString('en-US')} | ${yuan(tax)} |
${trap ? `\n**这个数正好不划算**：只发 ${yuan(trap.below)}，到手反而有 ${yuan(trap.kept)}。少发一点，差额改发工资或下年再发。\n` : ''}
- 单独计税的办法一年只能用一次，执行到 2027 年底。
- 也可以并入全年工资一起算。工资不高、减除费用和附加扣除还没用完的，并入更省；把月薪和五险一金发给我，我两种都算一遍。`;
  },
  sources: [
    {
      title: '关于延续实施全年一次性奖金个人所得税政策的公告（2023 年第 30 号）',
      authority: '财政部、税务总局，执行至 2027 年 12 月 31 日',
      source_type: 'regulation',
      reliability: 'high',
      confidence: 0.95,
      retrieval_method: 'rule',
    },
  ],
  confidence: 0.95,
};
