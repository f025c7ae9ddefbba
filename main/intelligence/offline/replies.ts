import { CALCULATORS, isCalculator, type CalculatorName } from '#bridge/calculators/index.ts';
import type { IntentResult, MetaIntent } from '#bridge/records/inference.ts';
import { valueOfFact, type ExtractedFact } from '#bridge/records/memory.ts';
import { simplified } from '../../support/values/simplified.ts';
import { ALL_QUESTIONS, QUESTIONS } from './calculation/questions.ts';

const lines = (...texts: string[]): string => texts.join('\n');

export const META_REPLIES: Readonly<Record<MetaIntent, string>> = {
  greeting: lines(
    '你好！我是 Kiv AI 专家助手。当前处于离线模式，部分功能仍然可用：',
    '',
    '- 税费计算（个税、VAT、企业所得税）',
    '- 法律费用计算（诉讼费、经济补偿金）',
    '- 造价计算（取费、税金、估算）',
    '- 临床评分（CURB-65、CAT、PFT）',
    '- 常用知识查询（税率、法规要点）',
    '',
    '试试问我："VAT 税率是多少？"或"帮我算一下诉讼费"',
  ),
  farewell: '再见！连接网络后可以获得完整的 AI 专家服务。',
  thanks: '不客气！如果还有其他问题，随时问我。',
  help: lines(
    '**离线可用功能：**',
    '',
    '1. **确定性计算** — 个税、VAT、诉讼费、补偿金、造价取费、临床评分',
    '2. **知识查询** — 税率表、补偿标准、诉讼时效、费用构成',
    '3. **意图识别** — 自动判断你的问题属于哪个领域',
    '4. **文本分析** — 关键词提取、实体识别、分类',
    '',
    '连接网络后可获得：AI 深度分析、多轮对话、文档生成、知识库检索等完整功能。',
  ),
  status: lines(
    '当前状态：**离线模式**',
    '',
    '- 网络连接：❌ 不可用',
    '- 本地计算：✅ 可用',
    '- 知识查询：✅ 内置知识可用',
    '- AI 对话：❌ 需联网',
    '',
    '连接网络后将自动恢复完整功能。',
  ),
};

export const FALLBACK = lines(
  '当前处于离线模式，我的理解能力有限。',
  '',
  '**离线可做的事：**',
  '- 输入 `/calc` 使用计算器（个税、诉讼费、造价等）',
  '- 询问常见税率、法律标准',
  '- 查看基础知识（如社保比例、加班费标准）',
  '',
  '连接网络后可获得完整的 AI 专家对话能力。',
);

export const rememberedReply = (facts: readonly ExtractedFact[], isPart = false): string =>
  lines(
    '已在本机记住：',
    '',
    ...facts.map((fact) => `- ${fact.key}：${valueOfFact(fact)}`),
    ...(isPart ? ['', '其余内容没有记住，请在恢复连接后再发送。'] : []),
  );

const EXPERTS: Readonly<Record<string, string>> = {
  finance: '财务专家',
  legal: '法律专家',
  cost: '造价专家',
  pulmonary: '肺科专家',
  hr: '人力资源专家',
  invest: '投资分析专家',
  education: '教育顾问',
  cs: '客服专家',
  growth: '增长专家',
  sales: '销售顾问',
  insurance_cs: '保险顾问',
};

/** The question has numbers, apart from those in names such as CURB-65 and N+1. */
const hasNumbers = (question: string): boolean =>
  /\p{Nd}|[一二两三四五六七八九十][十百千万亿年]/u.test(
    question.replace(/N\s*\+\s*1|2\s*N|[a-z][-+]?\d+/gi, ''),
  );

const SCORES_NEED_EXPERT =
  '临床评分和检查指标要逐项核对，离线时无法从一句话算出。请联网后把各项结果告诉专家，由专家调用本机计算器。';

/** For a calculation that no sentence tells whole. */
const withoutExample = (name: CalculatorName): string =>
  Object.keys(CALCULATORS[name].inputs).length > 0
    ? '这项计算需要逐项填写，请输入 `/calc` 打开计算器。'
    : SCORES_NEED_EXPERT;

/** Who types `/calc 个税` or only 诉讼费 learns what to ask: not every solution has a form for it. */
export function calcCommandReply(question: string): string | undefined {
  const asked = simplified(question)
    .replace(/^\/(?:calc(?![a-z]))?/i, '')
    .replace(/^(?:请|麻烦)?(?:你)?帮?我?(?:计算|算)(?:一?下|算)?/, '')
    .replace(/[\s。！？!?]/g, '');
  const [name, found] = ALL_QUESTIONS.find(([, { called }]) => called?.test(asked)) ?? [];
  if (!isCalculator(name) || !found) return undefined;
  if (!found.examples) return withoutExample(name);
  return lines(
    `${found.topic}可以在本机计算。请照下面的写法，换成你的数字发给我：`,
    '',
    ...found.examples.map((example) => `- ${example}`),
  );
}

function calculationHint(subIntent: CalculatorName, question: string): string {
  const { examples = [] } = QUESTIONS[subIntent];
  if (examples.length === 0) return withoutExample(subIntent);
  return hasNumbers(question)
    ? `如果你想进行计算，请照这样写："${examples[0]}"。`
    : '如果你想进行计算，请提供具体数值，例如："帮我算一下 50 万的诉讼费"。';
}

/** Says whose question it is and what is missing for an answer here and now. */
export function guidance(intent: IntentResult, question: string): string {
  const { subIntent, matchedKeywords } = intent;
  const expert = EXPERTS[intent.agentId] ?? 'AI 专家';
  const words = matchedKeywords.slice(0, 3).join('、');
  return lines(
    `我理解你的问题涉及「${words}」，属于 **${expert}** 的服务范围。`,
    '',
    '当前处于离线模式，这类深度分析需要联网使用完整的 AI 能力。',
    ...(isCalculator(subIntent) ? ['', calculationHint(subIntent, question)] : []),
    '',
    `连接网络后，${expert}可以为你提供专业的分析和建议。`,
  );
}
