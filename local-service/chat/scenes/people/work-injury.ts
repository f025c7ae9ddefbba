/*
 * Computes the one-off disability payment from the injury grade and the wage in the question, and
 * lists the other items with who pays them. gradeIn reads the grade, MONTHS turns it into monthly
 * wages, and the answer multiplies. If either figure is missing, it asks for them above the same
 * table.
 */
import { amountAfter, yuan } from '#local-service/chat/facts.ts';
import { prose, type Scene } from '#local-service/chat/scene.ts';

/** 《工伤保险条例》第三十五条至第三十七条: months of the worker's own wage, from the first grade on. */
const MONTHS = [27, 25, 23, 21, 18, 16, 13, 11, 9, 7];

function gradeIn(text: string): number | undefined {
  const found = /([一二三四五六七八九十]|10|[1-9])\s*级/.exec(text);
  // A Chinese numeral's position plus one is its grade. An Arabic one is not in the string, so −1
  // + 1 = 0 hands over to Number. "九级" gives 9, hence 9 months, and a wage of 7,800 makes 70,200.
  return found ? '一二三四五六七八九十'.indexOf(found[1]!) + 1 || Number(found[1]) : undefined;
}

export const workInjury: Scene = {
  kinds: ['legal', 'hr'],
  words: '工伤 伤残 伤残等级 工伤认定 停工留薪',
  answer({ text }) {
    const grade = gradeIn(text);
    const wage = amountAfter(text, ['月薪', '月工资', '工资', '薪资']);
    const months = grade && MONTHS[grade - 1];
    return prose`${
      months && wage
        ? `**${grade} 级伤残，一次性伤残补助金是 ${yuan(months * wage)}**（本人工资 ${yuan(wage)} × ${months} 个月）。下面几项另外算。`
        : '告诉我伤残等级和受伤前十二个月的平均工资，我算出一次性伤残补助金。'
    }

| 项目 | 标准 | 谁付 |
|---|---|---|
| 一次性伤残补助金 | 一级 27 个月到十级 7 个月的本人工资 | 工伤保险基金 |
| 一次性工伤医疗补助金 | 解除劳动合同时付，月数由各省规定 | 工伤保险基金 |
| 一次性伤残就业补助金 | 解除劳动合同时付，月数由各省规定 | 公司 |
| 停工留薪期工资 | 原工资福利不变，一般不超过 12 个月 | 公司 |
| 医疗费、康复费、住院伙食补助 | 按目录和当地标准 | 工伤保险基金 |

- 两项“解除时”的补助按当地公布的标准算，我手上没有最新数字，请向社保经办机构核对。
- 本人工资低于统筹地区平均工资 60% 的按 60% 算，高于 300% 的按 300% 算。
- **公司没有缴工伤保险的，全部由公司付。**
- 公司要在 30 天内申请工伤认定；公司不申请的，员工自己在一年内申请。`;
  },
  sources: [
    {
      title: '工伤保险条例 第十七条、第三十三条、第三十五条至第三十七条、第六十二条、第六十四条',
      authority: '国务院',
      source_type: 'regulation',
      reliability: 'high',
      confidence: 0.96,
      retrieval_method: 'rule',
    },
  ],
  confidence: 0.92,
};
