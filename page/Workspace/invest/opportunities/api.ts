import { queryOptions } from '#page/service/queries/query.ts';
import type { NumberValue } from '#page/ui/fields/NumberField.tsx';
import { investGet, investPost } from '../client/client.ts';
import { asList, extractList, firstPositiveNumber, type InvestRecord } from '../client/values.ts';

/** What the pool shows: a category, or what a search found in it. */
export interface PoolView {
  category: string;
  keywords: string;
}

const sent = (category: string) => (category === 'all' ? undefined : category);

/** Asking for the same view again, in another round, loads it again. */
export const poolQuery = ({ category, keywords }: PoolView, round: number) =>
  queryOptions({
    queryKey: ['invest', 'pool', category, keywords, round],
    queryFn: async ({ signal }) =>
      extractList(
        await (keywords
          ? investPost('/discovery/search', { keywords, category: sent(category) }, { signal })
          : investGet('/discovery/opportunities', {
              query: { category: sent(category), limit: 20 },
              signal,
            })),
      ),
  });

export const refreshOpportunities = ({ category, keywords }: PoolView) =>
  investPost('/discovery/research-loop/refresh', {
    keywords: keywords || 'AI 产业链机会',
    category: sent(category),
    external_sources: ['rss'],
    include_existing_sources: true,
    limit: 8,
  });

export type InvestPortfolio = InvestRecord;

export const holdingsCount = (portfolio: InvestPortfolio): number =>
  firstPositiveNumber(portfolio['holdings_count']) ?? asList(portfolio['holdings']).length;

export const portfoliosQuery = queryOptions({
  queryKey: ['invest', 'portfolios'],
  queryFn: async ({ signal }) => extractList(await investGet('/portfolio', { signal })),
});

export const suggestionQuery = queryOptions({
  queryKey: ['invest', 'portfolios', 'suggestion'],
  queryFn: ({ signal }) =>
    investPost(
      '/portfolio/suggest',
      { strategy: 'long_short', risk_level: 'moderate' },
      { signal },
    ),
});

export interface PortfolioDraft {
  name: string;
  capital: NumberValue;
  strategy: string;
  risk_level: string;
}

export const createPortfolio = ({ name, capital, ...choices }: PortfolioDraft) =>
  investPost('/portfolio', {
    name: name.trim(),
    ...choices,
    initial_capital: capital === '' ? undefined : capital,
  });
