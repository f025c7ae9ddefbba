/*
 * Estimates the yearly disability employment levy from headcount and average wage, assuming that
 * no disabled person is employed.
 */
import { amountAfter, amountBefore, cents, yuan } from '#local-service/chat/facts.ts';
import { prose, type Scene } from '#local-service/chat/scene.ts';

const SHARE = 0.015;
/**
 * Inclusive: a company with exactly 30 people still pays nothing.
 */
const FREE_UP_TO = 30;

export const disabilityLevy: Scene = {
  kinds: ['finance', 'hr'],
  words: '残保金 残疾人 就业保障金',
  answer({ text }) {
    const people = amountBefore(text, '个?人(?!残)|名|位');
    const wage = amountAfter(text, ['平均工资', '年平均工资', '年均工资']);
    // Each figure has its own default, so one that was stated is used even while the answer
    // announces an example.
    const heads = people ?? 50;
    const pay = wage ?? 80_000;
    const full = cents(heads * SHARE * pay);
    // With the defaults 50 × 1.5% × 80,000 is 60,000, and 90% of it, 54,000, is due. The table
    // shows the difference as the relief.
    const due = heads <= FREE_UP_TO ? 0 : cents(full * 0.9);
    return prose`${people && wage ? '' : `你没有写全人数和平均工资，下面按 ${heads} 人、年平均工资 ${yuan(pay)} 演算。`}**${
      heads <= FREE_UP_TO
        ? `在职职工 ${heads} 人，免征残疾人就业保障金，应缴 ${yuan(0)}。`
        : `一名残疾人也没有安排的话，应缴 ${yuan(due)}。`
    }**

| 项目 | 计算 | 金额 |
|---|---|---:|
| 应缴费额 | ${heads} × 1.5% × ${yuan(pay)} | ${yuan(full)} |
| 减免 | ${heads <= FREE_UP_TO ? '在职职工 30 人（含）以下的企业免征' : '安排比例不到 1%，按 90% 缴纳'} | ${yuan(cents(full - due))} |
| **应缴** | | **${yuan(due)}** |

- 人数和工资都取上年度的数字，工资按全年计算。免征和减征执行到 2027 年底，免征也要申报。
- 安排比例由各省规定，这里按 1.5%；达到 1% 但不到规定比例的，按 50% 缴纳。
- 平均工资超过当地社会平均工资两倍的，按两倍计算。
- 季节性用工按月折算；派遣人员由双方协议计入其中一方。`;
  },
  sources: [
    {
      title: '关于延续实施残疾人就业保障金优惠政策的公告（2023 年第 8 号）',
      authority: '财政部',
      source_type: 'regulation',
      reliability: 'high',
      confidence: 0.93,
      retrieval_method: 'hybrid',
    },
  ],
  confidence: 0.9,
};
