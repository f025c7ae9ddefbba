/*
 * Answers contract questions with a fixed sample review of a technical service contract. The
 * question's text changes only the opening sentence, which says whether an attachment was read;
 * the clauses, legal grounds and suggested wording stay the same for every contract.
 */
import { prose, type Scene } from '../../chat/scene.ts';

/**
 * The attachment is recognised by an exact phrase in the question's text, so whatever writes that
 * phrase must keep to the same wording. The opening promises three clauses to change and two to
 * negotiate, which has to match the three high and two medium rows of the table. Its penalty
 * figures belong together as well: 1% a day makes 365% a year, while the proposed 0.05% makes
 * 18.25% and reaches the 20% cap after 400 days.
 */
export const contractReview: Scene = {
  kinds: ['legal'],
  words: '审查合同 合同审查 审合同 看合同 合同 条款 违约金 协议 甲方 乙方',
  answer: ({
    text,
  }) => prose`${text.includes('自动识别的文件内容') ? '附件已经读到。' : '合同正文还没有上传，先按一份常见的《技术服务合同》示范；上传后我按原文逐条标注。'}**三处要改了再签，两处可以谈。**

| 条款 | 风险 | 问题 | 建议改成 |
|---|:-:|---|---|
| 付款 | 高 | “验收合格后付清”，却没有验收期限，对方可以一直拖 | 交付后 10 个工作日内书面提出异议，逾期视为验收合格 |
| 违约金 | 高 | 每日 1%，一年就是合同价的 365%，法院多半会调低 | 每日万分之五，累计不超过合同价款的 20% |
| 责任限制 | 高 | 免除故意或者重大过失造成的财产损失，这一条无效 | 责任以合同价款为限，故意和重大过失除外 |
| 知识产权 | 中 | 只写“成果归甲方”，没有分开原有技术和新成果 | 原有技术各归各方，新成果付清价款后转移 |
| 争议解决 | 中 | “协商不成由双方所在地法院管辖”，双方不在一地时容易先争管辖 | 由原告住所地人民法院管辖 |

**依据**

- 《民法典》第 506 条：造成对方人身损害的、因故意或者重大过失造成对方财产损失的免责条款无效。
- 《民法典》第 585 条：违约金过分高于损失的，可以请求适当减少；实践中一般以超过损失的 30% 为界。
- 《民法典》第 621 条：买受人应当在约定的检验期限内通知瑕疵，怠于通知的视为符合约定。技术服务合同可以参照。

**可以直接发给对方的修改说明**

> 贵方发来的合同我们已经审阅。为了便于履行，建议明确验收期限、调整违约金比例，并补充责任限制的例外。修改处已用修订模式标出，请确认。

签署前再核对一遍：对方的营业执照和签字人授权、附件是否齐全、页码和骑缝章。`,
  sources: [
    {
      title: '中华人民共和国民法典 第五百零六条、第五百八十五条',
      authority: '全国人民代表大会',
      source_type: 'law',
      reliability: 'high',
      confidence: 0.95,
      retrieval_method: 'hybrid',
    },
    {
      title: '关于适用民法典合同编通则若干问题的解释 第六十五条',
      authority: '最高人民法院',
      source_type: 'regulation',
      reliability: 'high',
      confidence: 0.9,
      retrieval_method: 'keyword',
    },
    {
      title: '技术服务合同审查要点（演示）',
      authority: '本所知识库',
      source_type: 'custom',
      reliability: 'medium',
      confidence: 0.84,
      retrieval_method: 'vector',
    },
  ],
  confidence: 0.88,
  team: {
    mode: 'sequential',
    experts: [
      { id: 'structure', label: '条款拆解专家', ms: 700 },
      { id: 'risk', label: '合同风险专家', ms: 1100 },
      { id: 'rewrite', label: '条款修订专家', ms: 800 },
    ],
  },
  workflow: {
    suggested_task_type: 'contract_review',
    workflow_name: '合同审查',
    workflow_description: '逐条评分、给出修订稿和审查意见书',
    message: '我可以把整份合同逐条评分，并生成修订稿和审查意见书。',
    confidence: 'high',
    steps: [
      { id: 'parse', name: '拆分条款' },
      { id: 'score', name: '风险评分' },
      { id: 'redline', name: '修订稿' },
      { id: 'opinion', name: '审查意见书' },
    ],
  },
};
