/*
 * Computes overtime pay for three kinds of day from the monthly wage and the hours in the
 * question. If hours are tied to a kind of day, only those kinds get a row and their pay is added
 * up. Otherwise a single number of hours is priced at all three rates, as alternatives. A missing
 * wage is replaced by an example, and the answer says so.
 */
import { amountAfter, amountBefore, cents, yuan } from '#local-service/chat/facts.ts';
import { prose, type Scene } from '#local-service/chat/scene.ts';

const KINDS = [
  { name: '工作日延长', said: '平时|工作日|平日|晚上', times: 1.5, note: '不低于工资的 150%' },
  {
    name: '休息日，且不能安排补休',
    said: '周末|周六|周日|休息日|双休日',
    times: 2,
    note: '不低于工资的 200%',
  },
  {
    name: '法定节假日',
    said: '国庆|春节|元旦|清明|五一|端午|中秋|法定|节假日|节日',
    times: 3,
    note: '不低于工资的 300%，不能用补休代替',
  },
];

/** The hours that stand after a kind of day, before the next comma: "周末加班了 16 小时", "国庆加班三天". */
function hoursOn(text: string, days: string): number | undefined {
  const length = String.raw`([\d.]+|[一二两三四五六七])\s*(个?小时|天)`;
  const found = new RegExp(String.raw`(?:${days})[^，。；\n]*?${length}`).exec(text);
  if (!found) return undefined;
  const [, count = '', unit] = found;
  // Number turns a Chinese digit into NaN, so its position in the string gives the value, with 两
  // read as 二. "国庆加班三天" becomes 3 and then 24 hours.
  const number = Number(count) || '零一二三四五六七'.indexOf(count.replace('两', '二'));
  return unit === '天' ? number * 8 : number;
}

export const overtime: Scene = {
  kinds: ['hr', 'legal'],
  words: '加班费 加班 加班工资 国庆加班 春节加班 周末加班 五一加班 调休 补休 节假日 工时',
  answer({ text }) {
    const stated = amountAfter(text, ['月薪', '工资', '底薪', '月收入']);
    const salary = stated ?? 8_700;
    const told = KINDS.map(({ said }) => hoursOn(text, said));
    const isSplit = told.some(Boolean);
    const hours = amountBefore(text, '个?小时') ?? 8;
    const rows = KINDS.map(({ name, times, note }, i) => {
      // A kind of day that was not mentioned gets 0 hours, and the filter below drops its row.
      const worked = isSplit ? (told[i] ?? 0) : hours;
      return { name, note, worked, pay: cents((salary * times * worked) / 21.75 / 8) };
    }).filter(({ worked }) => worked > 0);
    // Adds the already rounded rows, so the total matches the column: 2,758.62 + 6,206.90 =
    // 8,965.52. It is shown only for split hours, since alternatives must not be summed.
    const sum = cents(rows.reduce((all, { pay }) => all + pay, 0));
    return prose`${stated ? '' : '你没有写月工资，先按一个例子演算。'}月工资 ${yuan(salary, 0)}，小时工资是 ${yuan(cents(salary / 21.75 / 8))}（÷ 21.75 天 ÷ 8 小时）。**${isSplit ? `加班费合计 ${yuan(sum)}：` : `加班 ${hours} 小时，按发生在哪一天付：`}**

| 加班时间 | 标准 | 小时 | 加班费 |
|---|---|---:|---:|
${rows.map(({ name, note, worked, pay }) => `| ${name} | ${note} | ${worked} | ${yuan(pay)} |`).join('\n')}

${text.includes('国庆') ? '- 国庆只有 10 月 1 日至 3 日是法定节假日，其余几天按休息日的 200%。\n' : ''}- 休息日加班可以先安排补休；安排了补休就不用再付。
- 每天延长一般不超过 1 小时，特殊情况不超过 3 小时，每月不超过 36 小时。${hours > 36 ? `**${hours} 小时已经超了**：劳动部门可以责令改正，并按每人 100 元以上 500 元以下罚款。` : ''}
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
