/** What the program remembers of its user. */

export interface UserProfile {
  company?: string;
  industry?: string;
  taxpayerType?: 'small' | 'general';
  role?: string;
  location?: string;
  employeeCount?: string;
  [other: string]: unknown;
}

export const PROFILE_LABELS: Readonly<Record<string, string>> = {
  company: '公司名称',
  industry: '所属行业',
  taxpayerType: '纳税人类型',
  role: '职位/角色',
  location: '所在地',
  employeeCount: '公司规模',
};

export const TAXPAYER_LABELS = { small: '小规模纳税人', general: '一般纳税人' };

export interface UserPreferences {
  docTheme?: string;
  defaultExportFormat?: string;
  language?: string;
  currency?: string;
  dateFormat?: string;
  defaultOutputDir?: string;
  notificationLevel?: string;
  favoriteExperts?: string[];
  favoriteSolutions?: string[];
  [other: string]: unknown;
}

export type FactCategory =
  | 'contact'
  | 'business'
  | 'preference'
  | 'parameter'
  | 'context'
  | 'custom';

/** A fact as it was found in a message. */
export interface ExtractedFact {
  category: FactCategory;
  key: string;
  value: string;
  confidence: number;
}

const PREFERENCES = new Map([
  ['dark', '深色'],
  ['light', '浅色'],
  ['xlsx', 'Excel'],
  ['docx', 'Word'],
  ['pptx', 'PPT'],
  ['pdf', 'PDF'],
]);
/** As its user reads it. */
export const valueOfFact = ({ category, value }: ExtractedFact): string =>
  (category === 'preference' && PREFERENCES.get(value)) || value;

export interface NewFact extends ExtractedFact {
  source?: string;
  /** Left out, the fact holds for every solution. */
  solutionId?: string;
}

export interface MemoryFact extends ExtractedFact {
  id: string;
  source: string | null;
  solutionId: string | null;
  usageCount: number;
  createdAt: string;
  updatedAt: string;
}

export interface FrequentParam {
  toolId: string;
  paramKey: string;
  paramValue: string;
  usageCount: number;
  lastUsedAt: string;
}

export interface MemorySummary {
  profile: UserProfile;
  preferences: UserPreferences;
  recentFacts: MemoryFact[];
  topParams: FrequentParam[];
}

export interface FactsLearnedEvent {
  facts: ExtractedFact[];
  source: string;
}
