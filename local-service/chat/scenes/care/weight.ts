/*
 * Computes the body mass index from the height and weight in the question, grades it and turns the
 * normal range back into kilograms for that height. Absent values default to 172 cm and 78 kg.
 */
import { amountBefore } from '#local-service/chat/facts.ts';
import { prose, type Scene } from '#local-service/chat/scene.ts';

export const weight: Scene = {
  kinds: ['pulmonary'],
  words: '减肥 体重 bmi 减脂 营养 饮食 健身 热量 公斤 身高',
  answer({ text }) {
    const height = amountBefore(text, 'cm|厘米|公分') ?? 172;
    const kilos = amountBefore(text, 'kg|公斤|千克') ?? 78;
    const bmi = kilos / (height / 100) ** 2;
    // Grades the unrounded value, and each limit belongs to the higher grade. The defaults give
    // 26.4, so 超重.
    const grade = bmi < 18.5 ? '偏轻' : bmi < 24 ? '正常' : bmi < 28 ? '超重' : '肥胖';
    // The BMI formula solved for weight: at 172 cm, 18.5 gives 54.7 kg.
    const healthy = (value: number) => (value * (height / 100) ** 2).toFixed(1);
    return prose`身高 ${height} cm、体重 ${kilos} kg，**BMI 是 ${bmi.toFixed(1)}，属于${grade}**。

> BMI = 体重 ÷ 身高² = ${kilos} ÷ ${(height / 100).toFixed(2)}² = ${bmi.toFixed(1)}

| 中国成人标准 | BMI |
|---|---|
| 偏轻 | 低于 18.5 |
| 正常 | 18.5 到 23.9 |
| 超重 | 24 到 27.9 |
| 肥胖 | 28 及以上 |

这个身高的正常体重大约是 ${healthy(18.5)} 到 ${healthy(23.9)} kg。

**如果要减重**

- 每周减 0.5 kg 左右比较稳妥，每天少吃约 500 千卡
- 每餐先吃蔬菜和蛋白质，主食减三分之一，不要完全不吃
- 每周 150 分钟中等强度运动，再加两次力量训练

怀孕、糖尿病、肾病或者正在服药的，先问医生再改饮食。`;
  },
  confidence: 0.84,
};
