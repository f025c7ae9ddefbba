/*
 * Reckons what an employee is due when a job ends: N months' pay, N + 1, or 2N for unlawful
 * dismissal. Salary and length of service are read from the question, with stand-by figures for
 * what is missing, and the advice below the table depends on which side is asking. The answer and
 * the actions offered with it read the question separately but through the same function, so the
 * calculator and the generated document start from the same figures as the table.
 */
import { amountAfter, cents, monthsIn, yuan } from '#local-service/chat/facts.ts';
import { prose, type Question, type Scene } from '#local-service/chat/scene.ts';
import { severanceMonths } from '../people/severance.ts';

/**
 * Answer and actions both call this, so a change to a default or a label reaches the table, the
 * calculator and the document together.
 */
function read({ text }: Question) {
  const yearly = amountAfter(text, ['年薪']);
  // A monthly figure wins over a yearly one. With only 年薪 360,000 the salary is 30,000 a month;
  // with neither it stays undefined and the default below steps in.
  const salary =
    amountAfter(text, ['月薪', '工资', '薪资', '薪水', '月收入']) ?? (yearly && cents(yearly / 12));
  const months = monthsIn(text);
  // The default of 43 months is 3 years and 7 months. By the rule that the reply prints, the 7
  // months count as a full year, so N is 4.
  const worked = months ?? 43;
  // known needs both figures. If one is missing, the other is still used beside a default, and the
  // reply opens by saying that it is an example.
  return {
    known: Boolean(salary && months),
    salary: salary ?? 12_000,
    worked,
    n: severanceMonths(worked),
  };
}

/**
 * Leaves out a part that is zero: 43 becomes 3 年 7 个月, 24 becomes 2 年, and 7 becomes 7 个月.
 */
const span = (months: number) =>
  [months >= 12 && `${Math.floor(months / 12)} 年`, months % 12 > 0 && `${months % 12} 个月`]
    .filter(Boolean)
    .join(' ');

/** Whoever wants to dismiss somebody needs other steps than the one who was dismissed. */
const asksEmployer = (text: string) =>
  /(?:辞退|开除|解雇|裁)(?:掉|一|[两几\d]|个|他|她|员工|人)|员工|我们公司/.test(text) &&
  !/被(?:公司|老板|口头|突然)*(?:辞退|开除|解雇|裁)|我干了|我工作了/.test(text);

/**
 * Chosen when the question speaks of dismissing somebody, of 员工 or of 我们公司, and has no passive
 * such as 被公司辞退. The passive outweighs the rest: 我在我们公司被口头辞退 gets the employee's advice.
 */
const FOR_EMPLOYER = `**辞退之前先做这几件事**

1. 先定理由：不胜任的，要有考核、培训或者调岗，再考核；严重违纪的，要有签收过的制度和证据。理由站不住就是违法解除，要付 2N。
2. 最省钱的做法是协商：付 N，签《协商解除协议》，写明“双方再无其他争议”。
3. 书面通知，写清理由和最后工作日；有工会的先通知工会。
4. 离职当天结清工资，出具离职证明，15 天内转社保和档案。

孕期、产期、哺乳期，医疗期内，工伤未做鉴定的，不能以不胜任或者裁员为由辞退。`;

/**
 * Also the text for a question that does not show which side is asking.
 */
const FOR_EMPLOYEE = `**现在先做这几件事**

1. 保存解除通知、聊天记录、考勤和最近十二个月的工资流水；公司口头辞退的，用书面方式请它说明理由。
2. 不要签写有“本人自愿离职”的文件，也不要在交接单上写离职原因。
3. 仲裁时效一年，从知道权利被侵害之日起算；向劳动合同履行地或公司所在地的仲裁委申请，不收费。

如果更想保住工作，也可以要求继续履行合同，但这和赔偿金只能选一个。`;

/** From about here on, three times a city's average wage may be less. */
const HIGH = 24_000;

export const labourCompensation: Scene = {
  kinds: ['legal', 'hr'],
  words:
    '经济补偿 赔偿金 离职补偿 补偿 赔偿 辞退 解雇 开除 裁员 想解除 n+1 2n 劳动仲裁 解除劳动合同',
  answer(question) {
    const { known, salary, worked, n } = read(question);
    // The three rows are built from this product: base, base plus one salary, and base twice. With
    // the defaults, 12,000 × 4 gives 48,000, 60,000 and 96,000.
    const base = salary * n;
    // From HIGH upwards the legal cap may apply, but it depends on the city and is not reckoned.
    // The amounts in the table stay uncapped, so the wording changes to 最多 and a sentence says
    // that the real sum may be lower.
    return prose`**${known ? `按你说的情况，违法解除的赔偿金${salary >= HIGH ? '最多' : '是'} ${yuan(base * 2)}。` : `你没有写全月薪和工龄，下面先按月薪 ${yuan(salary, 0)}、工作 ${span(worked)}演算。`}** 能拿哪一档，取决于公司用什么理由解除、有没有证据。${salary >= HIGH ? `月工资 ${yuan(salary)} 可能超过当地平均工资的三倍；超过的按三倍算、最多算十二年，实际金额会低于下表。` : ''}

| 解除情形 | 依据 | 计算 | 金额 |
|---|---|---|---:|
| 公司提出协商解除，或者合同到期公司不续签 | 《劳动合同法》第 46、47 条 | ${salary.toLocaleString('en-US')} × ${n} | ${yuan(base)} |
| 不胜任、医疗期满等，且未提前 30 日通知 | 第 40、47 条（N+1） | ${salary.toLocaleString('en-US')} × (${n} + 1) | ${yuan(base + salary)} |
| 违法解除 | 第 87 条（2N） | ${salary.toLocaleString('en-US')} × ${n} × 2 | ${yuan(base * 2)} |

**N 怎么来的**

每满一年计一个月工资；六个月以上不满一年按一年计，不满六个月计半个月。工作 ${span(worked)}，所以 N = ${n}。

工资按解除前十二个月的平均应得工资计算，奖金和津贴都算在内。月工资高于当地上年度职工月平均工资三倍的，按三倍计算，年限最多算十二年。

${asksEmployer(question.text) ? FOR_EMPLOYER : FOR_EMPLOYEE}`;
  },
  sources: [
    {
      title: '中华人民共和国劳动合同法 第四十七条、第八十七条',
      authority: '全国人民代表大会常务委员会',
      source_type: 'law',
      reliability: 'high',
      confidence: 0.96,
      retrieval_method: 'hybrid',
    },
    {
      title: '劳动争议调解仲裁法 第二十七条',
      authority: '全国人民代表大会常务委员会',
      source_type: 'law',
      reliability: 'high',
      confidence: 0.93,
      retrieval_method: 'keyword',
    },
    {
      title: '口头辞退纠纷 类案摘要（演示）',
      authority: '本所知识库',
      source_type: 'case',
      reliability: 'medium',
      confidence: 0.81,
      retrieval_method: 'vector',
      file_path: '案例库/劳动争议/口头辞退.docx',
    },
  ],
  confidence: 0.94,
  team: {
    mode: 'parallel',
    experts: [
      { id: 'labour', label: '劳动争议专家', ms: 900 },
      { id: 'payroll', label: '薪酬核算专家', ms: 600 },
      { id: 'evidence', label: '证据专家', ms: 1300 },
    ],
  },
  workflow: {
    suggested_task_type: 'labour_arbitration',
    workflow_name: '劳动仲裁准备',
    workflow_description: '从证据清单到仲裁申请书',
    message: '我可以接着整理证据清单、核算金额并起草仲裁申请书。',
    confidence: 'high',
    steps: [
      { id: 'facts', name: '核对事实' },
      { id: 'evidence', name: '证据清单' },
      { id: 'amount', name: '金额核算' },
      { id: 'draft', name: '起草申请书' },
      { id: 'review', name: '律师复核' },
    ],
  },
  actions(question) {
    // Reads the question again, since only the question is passed in and nothing is kept from the
    // answer.
    const { salary, worked, n } = read(question);
    // The calculator gets the service in years with its fraction, 43 months being about 3.58, and
    // not the finished N. It is the only one of the two marked to run by itself; the document
    // repeats the products of the answer's table and has to change along with it.
    return [
      {
        type: 'calculate',
        label: '用本机计算器复核赔偿金',
        params: { tool: 'calc_labor_compensation', salary, years: worked / 12, type: 'illegal' },
        auto_execute: true,
      },
      {
        type: 'docgen',
        label: '生成《补偿金计算说明》',
        params: {
          format: 'docx',
          title: '补偿金计算说明',
          data: {
            title: '补偿金计算说明',
            subtitle: '演示数据',
            theme: 'legal',
            sections: [
              { type: 'heading', text: '计算结果', level: 1 },
              {
                type: 'table',
                table: {
                  headers: ['情形', '计算', '金额'],
                  rows: [
                    ['经济补偿（N）', `${salary} × ${n}`, yuan(salary * n)],
                    ['违法解除赔偿金（2N）', `${salary} × ${n} × 2`, yuan(salary * n * 2)],
                  ],
                },
              },
            ],
          },
        },
      },
    ];
  },
};
