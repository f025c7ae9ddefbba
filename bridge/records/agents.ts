/** The expert services behind the agents. */
export type AgentKind =
  | 'finance'
  | 'legal'
  | 'cs'
  | 'pulmonary'
  | 'education'
  | 'cost'
  | 'sales'
  | 'growth'
  | 'hr'
  | 'invest'
  | 'transcribe'
  | 'insurance_cs';
