/*
 * Holds the starting values and choices of the interview form, and the rule that turns a graph
 * node into the next seed. The presets supply everything but the depth, which the first form adds.
 */
import { lookUp } from '#page/ui/format/index.ts';

export interface SeedForm {
  seed_type: string;
  seed_value: string;
  industry: string;
  scope: string;
  source_url: string;
  depth: string;
}

export const INTERVIEW_SEED_TYPES = [
  { value: 'person', label: '人物' },
  { value: 'source', label: '信源/博客' },
  { value: 'company', label: '公司' },
  { value: 'episode', label: '单期访谈' },
  { value: 'topic', label: '主题' },
];

/**
 * Every preset gets the global scope and an empty source address, so a preset states only what
 * sets it apart.
 */
const preset = (label: string, seed_type: string, seed_value: string, industry: string) => ({
  label,
  seed: { seed_type, seed_value, industry, scope: 'global', source_url: '' },
});

export const INTERVIEW_SEED_PRESETS = [
  preset(
    'AI · Nora Vale × Ethan Shen',
    'person',
    'Nora Vale 访谈 Ethan Shen（沈亦辰），启澜半导体',
    'AI产业链',
  ),
  preset(
    '半导体 · 供应链访谈',
    'source',
    'Semiconductor research newsletter interviews on AI data centers and the GPU supply chain',
    '半导体',
  ),
  preset('机器人 · 创始人长访谈', 'topic', '机器人行业创始人长访谈网络', '机器人'),
  preset('新能源 · 储能/光伏访谈', 'topic', '新能源 储能 光伏 电动车 高质量访谈网络', '新能源'),
] as const;

/**
 * The form opens on the first preset with depth '2'. Depth is a string like the other form fields.
 */
export const FIRST_FORM: SeedForm = { ...INTERVIEW_SEED_PRESETS[0].seed, depth: '2' };

/**
 * A scope of blanks counts as none: '  ' trims to '' and becomes 'global'.
 */
export const scopeOf = (form: SeedForm): string => form.scope.trim() || 'global';

const NODE_SEED_TYPES = {
  source: 'source',
  host_or_author: 'source',
  guest: 'person',
  person: 'person',
  company: 'company',
  organization: 'company',
  episode: 'episode',
};

/**
 * Case is ignored, so 'Guest' gives 'person'. A type not in the table, such as 'product', is
 * searched as a topic.
 */
export const seedTypeOfNode = (type: string): string =>
  lookUp(NODE_SEED_TYPES, type.toLowerCase()) ?? 'topic';
