import { lookUp } from '#page/ui/format/index.ts';

/** What each kind of agent works in, and its experts by the ids that the service gives them. */
const AGENTS: Record<string, { field: string; experts: Record<string, string> }> = {
  finance: {
    field: '财税',
    experts: {
      finance_accountant: '会计',
      tax_consultant: '税务顾问',
      ipo_advisor: 'IPO 顾问',
      hk_tax_advisor: '香港税务顾问',
      hk_audit_specialist: '香港审计专家',
    },
  },
  legal: {
    field: '法律',
    experts: {
      civil_lawyer: '民事律师',
      contract_reviewer: '合同审查专家',
      hk_legal_advisor: '香港法律顾问',
    },
  },
  hr: { field: '人事', experts: { hr_consultant: '人事顾问' } },
  cost: {
    field: '造价',
    experts: { cost_engineer: '造价工程师', expert_design: '设计阶段造价专家' },
  },
  pulmonary: {
    field: '医疗健康',
    experts: { general_physician: '全科医生', health_coach: '健康教练' },
  },
  sales: {
    field: '销售',
    experts: {
      sales_strategist: '销售策略顾问',
      sales_consultant: '销售顾问',
      customer_analyst: '客户分析师',
    },
  },
  growth: {
    field: '增长',
    experts: {
      growth_consultant: '增长顾问',
      content_strategist: '内容策划',
      content_creator: '内容创作者',
      newsletter_editor: '通讯编辑',
    },
  },
  invest: { field: '投研', experts: { investment_analyst: '投资分析师' } },
  cs: { field: '客服', experts: { cs_consultant: '客服顾问' } },
  insurance_cs: { field: '保险客服', experts: { cs_consultant: '保险客服顾问' } },
  education: { field: '教育', experts: { education_tutor: '学业导师' } },
  crossborder: { field: '跨境', experts: {} },
  transcribe: { field: '转写', experts: { transcriber: '转写员' } },
};

const TITLES: Record<string, string> = {
  // Where two agents have an expert of the same id, the first one's title is the general one.
  ...Object.assign(
    {},
    ...Object.values(AGENTS)
      .toReversed()
      .map(({ experts }) => experts),
  ),
  // Recurring tasks know some experts by other ids.
  dynamic_civil_lawyer: '民事律师',
  pulmonary_physician: '呼吸科医生',
};

/** The field an agent works in; a kind that is new to us keeps its key. */
export const agentField = (kind: string): string => lookUp(AGENTS, kind)?.field ?? kind;

/** Where the agent isn't told, the id alone says enough. */
export const expertTitle = (kind: string, expert: string): string =>
  lookUp(lookUp(AGENTS, kind)?.experts ?? {}, expert) ?? lookUp(TITLES, expert) ?? expert;

/** An expert with the field, unless the title names it. Without an expert, the agent itself chooses who answers. */
export function expertName(kind: string, expert = ''): string {
  const [field, title] = [agentField(kind), expertTitle(kind, expert)];
  return title.startsWith(field) ? title : [field, title].filter(Boolean).join(' · ');
}

/** Who does recurring and dispatched tasks, by the ids that the service knows them by there. */
export const EXPERT_CATALOG: Record<string, string[]> = {
  finance: ['tax_consultant', 'finance_accountant'],
  legal: ['dynamic_civil_lawyer', 'contract_reviewer'],
  hr: ['hr_consultant'],
  cost: ['cost_engineer'],
  cs: ['cs_consultant'],
  sales: ['sales_strategist'],
  growth: ['growth_consultant', 'content_creator'],
  invest: ['investment_analyst'],
  pulmonary: ['pulmonary_physician'],
};

export function expertChoices(kind: string): { value: string; label: string }[] {
  const ids = lookUp(EXPERT_CATALOG, kind) ?? Object.keys(lookUp(AGENTS, kind)?.experts ?? {});
  return ids.map((value) => ({ value, label: expertTitle(kind, value) }));
}

/** Several agents, each named once. */
export const agentFields = (kinds: string[]): string =>
  [...new Set(kinds.map(agentField))].join(' + ');
