import type { SelectedStock } from '../../shared/navigation/nav-store.ts';

// A candidate's market is free text. "US" counts only as a word: AUSTRALIA is no US market.
const HONG_KONG = /HK|港|HONG KONG/i;
const UNITED_STATES = /(?<![A-Z])USA?(?![A-Z])|美|NASDAQ|NYSE|AMEX/i;
const MAINLAND = /A股|A-SHARE|CHINA/i;

export const isWorkflowMarket = (market: string): boolean =>
  [MAINLAND, HONG_KONG, UNITED_STATES].some((words) => words.test(market));

export const candidateMarketCode = (market: string): SelectedStock['market'] =>
  HONG_KONG.test(market) ? 'HK' : UNITED_STATES.test(market) ? 'US' : 'A';
