/**
 * Lists the folders where older programs may have left a session.json, together with the ids and
 * the label under which the import records what it finds there.
 */
interface LegacyAgent {
  /** Its folder in Documents. */
  dirName: string;
  solutionId: string;
  /**
   * Must differ between agents: it picks the agent for an import and ends its marker key, as in
   * _migrated_finance.
   */
  agentId: string;
  label: string;
}

const agent = (
  dirName: string,
  solutionId: string,
  agentId: string,
  label: string,
): LegacyAgent => ({ dirName, solutionId, agentId, label });

/** The programs of one agent each that came before this one. */
export const LEGACY_AGENTS: readonly LegacyAgent[] = [
  agent('Kiv Finance', 'finance-tax-service', 'finance', 'Kiv 财务'),
  agent('Kiv Legal', 'law-firm', 'legal', 'Kiv 法律'),
  agent('Kiv 肺科医生', 'clinic-respiratory', 'pulmonary', 'Kiv 肺科'),
  agent('Kiv Cost', 'construction-cost', 'cost', 'Kiv 造价'),
  agent('Kiv Sales', 'smb-operations', 'sales', 'Kiv 销售'),
  agent('Kiv Growth', 'smb-operations', 'growth', 'Kiv 增长'),
  agent('Kiv Invest', 'smb-operations', 'invest', 'Kiv 投资'),
  agent('Kiv Customer Service', 'smb-operations', 'cs', 'Kiv 客服'),
  agent('Kiv Education', 'education-training', 'education', 'Kiv 教育'),
];
