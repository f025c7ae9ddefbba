/*
 * Talks to the invest service about opportunities and portfolios, and shapes its answers into what
 * the panels draw. Fields are read under several alternative names, so the panels see one
 * spelling. Reads are defined as queries with a key and pass on the abort signal; the refresh and
 * the creation of a portfolio are plain functions for mutations.
 */
import { queryOptions } from '#page/service/queries/query.ts';
import { flag, member, record, withDefault, type Infer } from '#page/service/requests/schema.ts';
import type { NumberValue } from '#page/ui/fields/NumberField.tsx';
import { candidateFields } from '../client/candidates.ts';
import { investGet, investPost } from '../client/client.ts';
import { displayText, displayTitle } from '../client/display.ts';
import { extractList, figure, firstPositiveNumber, pick } from '../client/values.ts';

/**
 * The first argument of record takes fields read under their own name, the second those computed
 * from the whole answer. All fields here are of the second kind.
 */
const opportunity = record(
  {},
  {
    ...candidateFields,
    confidence: member(displayText, 'confidence_level', 'confidence', 'category'),
    description: member(displayText, 'description', 'hypothesis', 'thesis'),
    related: member(displayText, 'related_tickers', 'tickers'),
  },
);
const opportunities = extractList(opportunity);
export type Opportunity = Infer<typeof opportunity>;

/** What the pool shows: a category, or what a search found in it. */
export interface PoolView {
  category: string;
  keywords: string;
}

/**
 * 'all' exists only in the interface; the service gets no category instead.
 */
const sent = (category: string) => (category === 'all' ? undefined : category);

/** Asking for the same view again, in another round, loads it again. */
export const poolQuery = ({ category, keywords }: PoolView, round: number) =>
  queryOptions({
    queryKey: ['invest', 'pool', category, keywords, round],
    // With keywords the view is a search by POST, without them a listing of at most 20 by GET.
    // Both answers go through the same reader, so the panel need not know which one ran.
    queryFn: ({ signal }) =>
      (keywords
        ? investPost('/discovery/search', { keywords, category: sent(category) }, { signal })
        : investGet('/discovery/opportunities', {
            query: { category: sent(category), limit: 20 },
            signal,
          })
      ).then(opportunities),
  });

/**
 * Asks the service to look for new material. Empty keywords are replaced by a general topic, so a
 * refresh works without anything typed.
 */
export const refreshOpportunities = ({ category, keywords }: PoolView) =>
  investPost('/discovery/research-loop/refresh', {
    keywords: keywords || 'AI 产业链机会',
    category: sent(category),
    external_sources: ['rss'],
    include_existing_sources: true,
    limit: 8,
  }).then((answer) => {
    const found = opportunities(answer);
    // A reported total of 0 stands; only a missing one is replaced by the number of opportunities
    // in this answer.
    return { found, total: member(figure, 'total')(answer) ?? found.length };
  });

/**
 * Prefers the reported count when it is positive, then the length of the holdings list, then 0.
 * Two listed holdings without a count give 2; neither field gives 0, which also keeps the panel
 * from asking for a suggestion.
 */
function holdingsCount(portfolio: unknown): number {
  const holdings = pick(portfolio, 'holdings');
  return (
    firstPositiveNumber(pick(portfolio, 'holdings_count')) ??
    (Array.isArray(holdings) ? holdings.length : 0)
  );
}

const portfolio = record(
  { strategy: displayText, risk_level: displayText, status: displayText },
  {
    name: displayTitle,
    capital: member(figure, 'initial_capital', 'capital'),
    holdings_count: holdingsCount,
  },
);
export type InvestPortfolio = Infer<typeof portfolio>;

/**
 * Name and advice each come from one of three possible fields, so advice may be a weight, a reason
 * or an action.
 */
const positions = extractList(
  record(
    {},
    {
      name: member(displayText, 'ticker', 'theme', 'name'),
      advice: member(displayText, 'weight_pct', 'reason', 'action'),
    },
  ),
);
export type SuggestedPosition = Infer<typeof positions>[number];

const suggestion = record(
  { is_demo: flag },
  {
    long: member(positions, 'long_positions', 'long'),
    short: member(positions, 'short_positions', 'short'),
  },
);

export const portfoliosQuery = queryOptions({
  queryKey: ['invest', 'portfolios'],
  queryFn: ({ signal }) => investGet('/portfolio', { signal }).then(extractList(portfolio)),
});

/**
 * The key extends that of the portfolios, so a match by prefix on the portfolios covers the
 * suggestion too.
 */
export const suggestionQuery = queryOptions({
  queryKey: ['invest', 'portfolios', 'suggestion'],
  // Strategy and risk level are fixed here and do not follow the user's portfolios. The default is
  // null, which is why the panel checks the data before drawing columns.
  queryFn: ({ signal }) =>
    investPost(
      '/portfolio/suggest',
      { strategy: 'long_short', risk_level: 'moderate' },
      { signal },
    ).then(withDefault(suggestion, null)),
});

export interface PortfolioDraft {
  name: string;
  capital: NumberValue;
  strategy: string;
  risk_level: string;
}

/**
 * The name is trimmed here, not in the form, so ' 红利 ' is sent as '红利'. Blank capital becomes
 * undefined, while a typed 0 is sent as 0.
 */
export const createPortfolio = ({ name, capital, ...choices }: PortfolioDraft) =>
  investPost(
    '/portfolio',
    { name: name.trim(), ...choices, initial_capital: capital === '' ? undefined : capital },
    { isChange: true },
  );
