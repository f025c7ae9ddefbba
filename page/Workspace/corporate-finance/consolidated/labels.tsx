/*
 * Gives the consolidation pages their shared wording for entity types, project states and outdated
 * reports.
 */
import { StateBadge, type StateLooks } from '#page/ui/data/StateBadge.tsx';

export const ENTITY_TYPES = { parent: '母公司', subsidiary: '子公司', associate: '联营企业' };

const STATUSES: StateLooks = {
  draft: { label: '草稿', tone: 'neutral' },
  computed: { label: '已计算', tone: 'good' },
  finalized: { label: '已定稿', tone: 'info' },
  archived: { label: '已归档', tone: 'neutral' },
};

export const ConsolidationStatusBadge = ({ status }: { status: string }) => (
  <StateBadge looks={STATUSES} state={status} />
);

export const STALE_TEXT = '合并主体已变动，报表仍是上次计算的结果，请重新计算。';

/**
 * Empty facts leave no stray separator: '2024年度', '' and 'CAS' give 2024年度 · CAS.
 */
export const joinFacts = (...facts: string[]): string => facts.filter(Boolean).join(' · ');
