/*
 * Reviews a contract pasted or attached to a question, or shows the usual pitfalls when there is
 * none. Both ways run through the same search for dangers and the same table: the pitfalls come
 * from a short sample contract that is searched once, when the module loads. A real contract also
 * gets a count by severity, its own clauses quoted in the table, and a note that can be sent to
 * the other side.
 */
import { prose, type Scene } from '#local-service/chat/scene.ts';
import { dangersIn } from './clauses.ts';

/**
 * Signs that a text is a contract and not a question about one: a party called 甲方 or 乙方, or an
 * article numbered in Chinese figures.
 */
const CONTRACT = /[甲乙]方|第[一二三四五六七八九十]+条/;

/**
 * The cells are joined as they are, so a row must hold neither a vertical bar nor a line break.
 * Quoted clauses meet this, as they are cut at line breaks and lose their bars in dangersIn.
 */
const table = (rows: { name: string; high: boolean; why: string; better: string }[]) =>
  [
    '| 条款 | 风险 | 问题 | 建议改成 |',
    '|---|:-:|---|---|',
    ...rows.map(
      ({ name, high, why, better }) => `| ${name} | ${high ? '高' : '中'} | ${why} | ${better} |`,
    ),
  ].join('\n');

/** What such contracts usually get wrong, for whoever asks without one. */
const usual = dangersIn(
  '验收合格后付清全部价款。逾期每日按 1% 支付违约金。造成的损失概不负责。乙方有权随时解除合同。由甲方所在地法院管辖。',
);

/**
 * Finding nothing gets a reply of its own that names what was looked for, so that silence is not
 * taken for approval of the whole contract.
 */
function review(contract: string): string {
  const dangers = dangersIn(contract);
  if (dangers.length === 0)
    return '**正文已经读过，没有找到常见的高风险写法。** 我查了违约金、免责、解除、付款、续期、管辖和竞业限制；价款、交付和验收是否符合你们谈定的条件，还要你自己核对。';
  const high = dangers.filter((danger) => danger.high).length;
  // A count of zero yields false and is filtered out. Three dangers, two of them high, read as two
  // to change before signing and one to negotiate; with only one sort, the other half is not
  // mentioned.
  const verdict = [
    high > 0 && `${high} 处要改了再签`,
    dangers.length > high && `${dangers.length - high} 处可以谈`,
  ].filter(Boolean);
  // Puts the quoted clause beside the name in copies of the entries. The note to the other side
  // still lists the plain names from dangers.
  const rows = dangers.map((danger) => ({ ...danger, name: `${danger.name}：${danger.clause}` }));
  return `**正文已经读过，${verdict.join('，')}。**

${table(rows)}

没有列出的条款不等于没有风险：价款、交付和验收要和你们谈定的条件逐项核对。

**可以直接发给对方的修改说明**

> 贵方发来的合同我们已经审阅。为了便于履行，建议调整以下条款：${dangers.map(({ name }) => name).join('、')}。具体写法见附件，请确认。`;
}

export const contractReview: Scene = {
  kinds: ['legal'],
  words: '审查合同 合同审查 审合同 看合同 合同 条款 违约金 协议 甲方 乙方',
  // Lets a pasted contract through without any of the key words. It takes both more than 200
  // characters and a contract's marks, so a short question that mentions 甲方 does not pass.
  fits: (typed) => typed.length > 200 && CONTRACT.test(typed),
  // Where own is given, it is read in place of text, both to recognise a contract and to review
  // it; otherwise text serves for both.
  answer: ({ text, own = text }) => prose`${
    CONTRACT.test(own)
      ? review(own)
      : `把合同正文贴过来，或者作为附件上传，我按原文逐条标注。先看最常见的几处：\n\n${table(usual)}`
  }

**依据**

- 《民法典》第 506 条：造成对方人身损害的、因故意或者重大过失造成对方财产损失的免责条款无效。
- 《民法典》第 585 条：违约金过分高于损失的，可以请求适当减少；实践中一般以超过损失的 30% 为界。
- 《民法典》第 621 条：买受人应当在约定的检验期限内通知瑕疵，怠于通知的视为符合约定。技术服务合同可以参照。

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
