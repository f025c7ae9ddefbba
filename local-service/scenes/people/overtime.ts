import { amountAfter, amountBefore, cents, yuan } from '../../chat/facts.ts';
import { prose, type Scene } from '../../chat/scene.ts';

const KINDS = [
  { name: '工作日延长', times: 1.5, note: '不低于工资的 150%' },
  { name: '休息日，且不能安排补休', times: 2, note: '不低于工资的 200%' },
  { name: '法定节假日', times: 3, note: '不低于工资的 300%，不能用补休代替' },
];

export const overtime: Scene = {
  kinds: ['hr', 'legal'],
  words: '加班费 加班 调休 补休 节假日 工时',
  answer({ text }) {
    const salary = amountAfter(text, ['月薪', '工资', '底薪', '月收入']) ?? 8_700;
    const hours = amountBefore(text, '个?小时') ?? 10;
    const hourly = cents(salary / 21.75 / 8);
    return prose`月工资 ${yuan(salary, 0)}，小时工资是 ${yuan(hourly)}（÷ 21.75 天 ÷ 8 小时）。**加班 ${hours} 小时，按发生在哪一天付：**

| 加班时间 | 标准 | 加班费 |
|---|---|---:|
${KINDS.map(({ name, times, note }) => `| ${name} | ${note} | ${yuan(cents(hourly * times * hours))} |`).join('\n')}

- 休息日加班可以先安排补休；安排了补休就不用再付。
- 每天延长一般不超过 1 小时，特殊情况不超过 3 小时，每月不超过 36 小时。
- 计算基数按劳动合同约定的工资，且不得低于当地最低工资标准。
- 实行综合计算工时或不定时工作制的，先看有没有劳动部门的批复。`;
  },
  sources: [
    {
      title: '中华人民共和国劳动法 第四十一条、第四十四条',
      authority: '全国人民代表大会常务委员会',
      source_type: 'law',
      reliability: 'high',
      confidence: 0.96,
      retrieval_method: 'rule',
    },
  ],
  confidence: 0.93,
};
