/*
 * Drafts an example audit report as plain text. The chosen opinion decides the wording and which
 * sections appear; sections that don't apply are dropped before the rest are numbered. Gaps are
 * written into the text in a fixed form and gathered from the finished report, so the list of
 * placeholders agrees with what the reader sees.
 */
import { HttpError, textOf } from '#local-service/http/routes.ts';
import { DEMO_COMPANY, EXAMPLE } from '../examples.ts';

/**
 * The pattern at the end of draftReport looks for exactly this form, so the two must change
 * together.
 */
const gap = (what: string) => `【待补充：${what}】`;
const FAIRLY = '在所有重大方面按照企业会计准则的规定编制，公允反映';
const POSITION = '贵公司期末的财务状况以及该年度的经营成果和现金流量';

/**
 * The name also forms the heading of the section on the basis, "形成保留意见的基础" for one, and the
 * verdicts quote that heading word for word. Changing a name means changing its verdict.
 */
const OPINIONS = [
  {
    type: 'unqualified',
    name: '审计意见',
    verdict: `我们认为，后附的财务报表${FAIRLY}了${POSITION}。`,
  },
  {
    type: 'qualified',
    name: '保留意见',
    verdict: `我们认为，除“形成保留意见的基础”部分所述事项产生的影响外，后附的财务报表${FAIRLY}了${POSITION}。`,
  },
  {
    type: 'adverse',
    name: '否定意见',
    verdict: `我们认为，由于“形成否定意见的基础”部分所述事项的重要性，后附的财务报表没有在所有重大方面按照企业会计准则的规定编制，未能公允反映${POSITION}。`,
  },
  {
    type: 'disclaimer',
    name: '无法表示意见',
    verdict:
      '我们不对后附的财务报表发表审计意见。由于“形成无法表示意见的基础”部分所述事项的重要性，我们无法获取充分、适当的审计证据以作为发表审计意见的基础。',
  },
];

const FINDINGS = [
  {
    highRisk: true,
    text: '收入确认：存在跨期确认的风险。我们检查了合同条款，并对期末前后的交易实施了截止测试。',
  },
  {
    highRisk: false,
    text: '应收账款减值：预期信用损失涉及管理层的重大判断。我们复核了账龄划分和期后回款。',
  },
];

/** An example report in the usual order of sections, with gaps for what the request doesn't say. */
export function draftReport(year: number, body: Record<string, unknown>) {
  const opinion = OPINIONS.find(({ type }) => type === body['opinion_type']);
  if (!opinion) throw new HttpError(422, '意见类型无效');
  // Without an opinion there is no audit to rely on, and no key matters are reported.
  const audited = opinion.type !== 'disclaimer';
  const context = textOf(body['context']).trim();
  // Takes one name or a list of names, and drops empty ones.
  const signers = [body['cpa_names']].flat().map(textOf).filter(Boolean);

  // A section that doesn't apply is false or an empty string here, and the filter keeps only
  // arrays. Lines inside a section can be false too; they go when the lines are joined. At most
  // six sections remain, as many as there are numerals below.
  const sections = [
    [
      opinion.name,
      `我们${audited ? '审计了' : '接受委托，审计'}${DEMO_COMPANY.name}（以下简称贵公司）的财务报表，包括${year}年12月31日的资产负债表，${year}年度的利润表、现金流量表、股东权益变动表以及相关财务报表附注。`,
      opinion.verdict,
    ],
    [
      `形成${opinion.name}的基础`,
      opinion.type !== 'unqualified' && gap('所涉事项及其影响'),
      audited &&
        '我们按照中国注册会计师审计准则的规定执行了审计工作。按照中国注册会计师职业道德守则，我们独立于贵公司。我们相信，我们获取的审计证据是充分、适当的，为发表审计意见提供了基础。',
    ],
    audited &&
      body['include_key_audit_matters'] === true && [
        '关键审计事项',
        ...FINDINGS.map(({ text }) => text),
      ],
    context && ['其他事项', context],
    [
      '管理层和治理层对财务报表的责任',
      '管理层负责按照企业会计准则的规定编制财务报表，使其实现公允反映，并设计、执行和维护必要的内部控制。治理层负责监督贵公司的财务报告过程。',
    ],
    [
      '注册会计师对财务报表审计的责任',
      audited
        ? '我们的目标是对财务报表整体是否不存在由于舞弊或错误导致的重大错报获取合理保证，并出具包含审计意见的审计报告。'
        : '我们的责任是按照中国注册会计师审计准则的规定执行审计工作，以出具审计报告。但由于上述事项，我们无法获取充分、适当的审计证据。',
    ],
  ].filter((section) => Array.isArray(section));

  // The short first line is what the export recognises as the title, and "一、" with a name as a
  // heading.
  const report_content = [
    `审计报告\n${EXAMPLE}本草稿仅用于体验，不得作为正式报告使用。`,
    `${gap('报告文号')}\n${DEMO_COMPANY.name}全体股东：`,
    ...sections.map(
      (lines, index) => `${'一二三四五六'[index]}、${lines.filter(Boolean).join('\n')}`,
    ),
    [
      textOf(body['cpa_firm']).trim() || gap('会计师事务所名称'),
      `中国注册会计师：${signers.join('、') || gap('签字注册会计师')}`,
      gap('报告日期'),
    ].join('\n'),
  ].join('\n\n');

  // With an unqualified opinion, a firm and signers given, only the report number and date are
  // left as placeholders.
  return {
    report_content,
    key_findings_count: FINDINGS.length,
    high_risk_count: FINDINGS.filter(({ highRisk }) => highRisk).length,
    placeholders: [...report_content.matchAll(/【待补充：(.+?)】/g)].map(([, what]) => what),
  };
}
