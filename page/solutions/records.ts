import type { AgentKind } from '#bridge/records/agents.ts';
import type { CalculatorName } from '#bridge/calculators/index.ts';
import type { AgentDescriptor } from '../service/agents.ts';
import type { WorkspaceTabId } from './tab-ids.ts';
import type { ServiceCalculator, ToolDefinition } from './tool-records.ts';

/** One industry solution: who it serves, its team of agents and everything they offer. */
export interface SolutionDefinition {
  id: string;
  name: string;
  icon: string;
  /** "#" and six hexadecimal digits. */
  color: string;
  tagline: string;
  description: string;
  entrepreneurPurpose: string;
  profitMetrics: string[];
  /** The trade in a few characters. */
  shortName?: string;
  /** What people of the trade call it, where the solution's other texts don't say so. */
  keywords?: string[];
  /** Its screens are in Traditional Chinese. */
  traditional?: true;
  valueEquivalent?: ValueEquivalent;
  /** The first one is the primary agent. Two agents may share a kind: address them by position. */
  agents: [AgentDescriptor, ...AgentDescriptor[]];
  localScripts?: (CalculatorName | ServiceCalculator)[];
  knowledgeCache?: KnowledgePack[];
  theme?: SolutionTheme;
  enabledTabs?: WorkspaceTabId[];
  /** `enabledTabs` lacks nothing: the tabs for every trade are not added. */
  hasAllTabs?: true;
  /** The home page of its trade. */
  homePage?: HomePage;
  /** The first steps that the home page explains. */
  quickStart?: QuickStartStep[];
  /** What the button says that opens the chat beside a panel. */
  askExpert?: string;
  /** The header has a choice of the client who is worked for. */
  choosesClient?: true;
  /** Documents belong to a case, not to the account. */
  documentsByCase?: true;
  /** Whose knowledge bases it reads. */
  knowledgeAgent?: AgentKind;
  dataSources?: DataSources;
  orchestrationProfile?: Partial<OrchestrationProfile>;
  onboarding?: SolutionOnboarding;
  tools: ToolDefinition[];
  slashCommands: SlashCommand[];
  workflows: WorkflowDefinition[];
  safetyRules?: SafetyRule[];
  quickActions?: QuickAction[];
  scenarios?: Scenario[];
  /** Holds until the service names a status. */
  status?: SolutionStatus;
}

export type SolutionStatus = 'available' | 'coming_soon' | 'draft' | 'disabled';

interface ValueEquivalent {
  humanHours: number;
  kivMinutes: number;
  /** Shown as written, such as "480x". */
  acceleration: string;
}

export type HomePage = 'legal' | 'staffing' | 'invest' | 'hong-kong';

export interface QuickStartStep {
  /** An emoji. */
  icon: string;
  title: string;
  desc: string;
}

/** What the experts draw on: sources that the service keeps up to date, applications and files. */
interface DataSources {
  central: { id: string; label: string; url: string; refresh_days: number }[];
  apps: { id: string; label: string; appName: string }[];
  files: { id: string; label: string; fileTypes: string[] }[];
}

/** HSL triples such as "217 91% 60%". */
export interface SolutionTheme {
  primary: string;
  accent: string;
  sidebarBg?: string;
}

export interface OrchestrationProfile {
  modelStrategy: 'cost_first_with_quality_gate' | 'quality_first' | 'latency_first';
  qaLoop: 'final_deliverables' | 'high_risk_steps' | 'off';
  calculatorFirst: boolean;
  auditTrace: 'required';
  /** Kinds of step that a person confirms. */
  humanApproval: string[];
  badges: string[];
}

interface SolutionOnboarding {
  questions: OnboardingQuestion[];
}

export interface OnboardingQuestion {
  key: string;
  label: string;
  options: string[];
  /** "key != answer": the question is void after that answer to an earlier one. */
  showIf?: string;
}

export interface WorkflowDefinition {
  id: string;
  name: string;
  icon?: string;
  description: string;
  /** Absent means "sequential". */
  mode?: WorkflowMode;
  deliverable?: string;
  successCriteria?: string[];
  steps: WorkflowStep[];
  triggerPhrases?: string[];
  estimatedTime?: EstimatedTime;
  aiRate?: number;
}

export type WorkflowMode = 'sequential' | 'parallel' | 'single';

/** A step without `agent` is done by a person. */
export type WorkflowStep = StepText & (ExpertOfKind | { agent?: undefined; expert?: undefined });

interface StepText {
  /** Absent: "step_" and the position, counted from 0. */
  id?: string;
  label: string;
  goal?: string;
  successCriteria?: string[];
  profitImpact?: ProfitImpact;
  /** Both mean that a person approves the step. */
  mode?: 'hitl' | 'human_in_loop';
  description?: string;
}

interface EstimatedTime {
  human: string;
  ai: string;
}

export interface ProfitImpact {
  dimension: ProfitDimension;
  amount: string;
}

export type ProfitDimension = 'revenue' | 'cost_saving' | 'loss_avoidance';

export interface Scenario {
  id: string;
  label: string;
  icon: string;
  /** The question that is sent. It names the facts that the answer needs, and makes none up. */
  prompt: string;
  expectedOutcome: string;
  profitImpact: ProfitImpact;
  expert?: ExpertId;
  /** Who of the team answers; absent, the first agent of the expert's kind. */
  agentRole?: string;
  workflowId?: string;
  /** Asked first when the scenario runs. */
  apiEndpoint?: `/api/${string}`;
  apiMethod?: 'GET' | 'POST';
}

/** The text stands under `cmd` or, in two solutions, under `command`: read it with `commandText`. */
export type SlashCommand = {
  label: string;
  icon?: string;
  toolId?: string;
  workflowId?: string;
  description?: string;
} & ({ cmd: `/${string}`; command?: undefined } | { command: `/${string}`; cmd?: undefined });

export interface QuickAction {
  id: string;
  label: string;
  icon: string;
  description: string;
  cta?: string;
  workflowId?: string;
  toolId?: string;
  apiEndpoint?: `/api/${string}`;
  apiMethod?: 'POST';
}

export interface SafetyRule {
  id: string;
  label: string;
  trigger?: string;
  action?: string;
  level?: 'hard' | 'warning' | 'danger' | 'medium' | 'critical' | 'info' | 'soft';
  description?: string;
}

/** The experts behind each kind of agent. */
interface Experts {
  finance:
    | 'finance_accountant'
    | 'tax_consultant'
    | 'ipo_advisor'
    | 'hk_tax_advisor'
    | 'hk_audit_specialist';
  legal: 'civil_lawyer' | 'contract_reviewer' | 'hk_legal_advisor';
  hr: 'hr_consultant';
  cost: 'cost_engineer' | 'expert_design';
  pulmonary: 'general_physician' | 'health_coach';
  sales: 'sales_strategist' | 'sales_consultant' | 'customer_analyst';
  growth: 'growth_consultant' | 'content_strategist' | 'content_creator' | 'newsletter_editor';
  cs: 'cs_consultant';
  insurance_cs: 'cs_consultant';
  education: 'education_tutor';
  invest: 'investment_analyst';
  transcribe: 'transcriber';
}

export type ExpertOfKind = {
  [Kind in AgentKind]: { agent: Kind; expert: Experts[Kind] };
}[AgentKind];

/** Kind and expert, such as "finance.tax_consultant". */
export type ExpertId = { [Kind in AgentKind]: `${Kind}.${Experts[Kind]}` }[AgentKind];

type KnowledgePack =
  | 'labor_law_basics'
  | 'dispatch_regulations'
  | 'civil_law_basics'
  | 'contract_law'
  | 'tax_law_basics'
  | 'accounting_standards'
  | 'hk_tax_law'
  | 'hk_transfer_pricing'
  | 'hk_aml_kyc'
  | 'cost_standards'
  | 'nutrition_guidelines'
  | 'fitness_guidelines'
  | 'common_symptoms'
  | 'clinical_guidelines'
  | 'study_abroad_rules'
  | 'insurance_product_rates'
  | 'invest_torva_framework'
  | 'ipo_conditions'
  | 'ma_regulations'
  | 'disclosure_rules'
  | 'securities_law'
  | 'valuation_methods'
  | 'oem_tax_export'
  | 'oem_labor_rules';
