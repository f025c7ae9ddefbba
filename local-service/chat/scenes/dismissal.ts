import type { Example } from './scene.ts';

/** The fullest answer: experts side by side, sources, a workflow, a calculation and a Word file. */
export const dismissal: Example = {
  kind: 'legal',
  question: '工作三年半被口头辞退，月薪 9,000 元，能赔多少？',
  text: `**在这个例子里，违法解除的赔偿金是 ¥72,000.00。** 能拿哪一档，取决于公司用什么理由解除、有没有证据。

| 解除情形 | 依据 | 计算 | 金额 |
|---|---|---|---:|
| 公司提出协商解除 | 《劳动合同法》第 46、47 条 | 9,000 × 4 | ¥36,000.00 |
| 不胜任、医疗期满等，且未提前 30 日通知 | 第 40、47 条（N+1） | 9,000 × (4 + 1) | ¥45,000.00 |
| 违法解除 | 第 87 条（2N） | 9,000 × 4 × 2 | ¥72,000.00 |

**N 怎么来的**

每满一年计一个月工资；六个月以上不满一年按一年计，不满六个月计半个月。工作 3 年 6 个月，所以 N = 4。

工资按解除前十二个月的平均应得工资计算，奖金和津贴都算在内。月工资高于当地上年度职工月平均工资三倍的，按三倍计算，年限最多算十二年。

**先做这几件事**

1. 保存解除通知、聊天记录、考勤和最近十二个月的工资流水；公司口头辞退的，用书面方式请它说明理由。
2. 不要签写有「本人自愿离职」的文件，也不要在交接单上写离职原因。
3. 仲裁时效一年，从知道权利被侵害之日起算；向劳动合同履行地或公司所在地的仲裁委申请，不收费。

如果更想保住工作，也可以要求继续履行合同，但这和赔偿金只能选一个。`,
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
  actions: [
    {
      type: 'calculate',
      label: '用本机计算器复核示例',
      params: { tool: 'calc_labor_compensation', salary: 9000, years: 3.5, type: 'illegal' },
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
                  ['经济补偿（N）', '9,000 × 4', '¥36,000.00'],
                  ['违法解除赔偿金（2N）', '9,000 × 4 × 2', '¥72,000.00'],
                ],
              },
            },
          ],
        },
      },
    },
  ],
};
