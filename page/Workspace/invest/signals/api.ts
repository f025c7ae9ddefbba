/*
 * Connects the signal panels to the service: two requests for a single company, and two queries
 * that gather several sources each. Answers go through the parsers of the records before a panel
 * sees them.
 */
import { path } from '#page/service/requests/request.ts';
import { investGet, investPost } from '../client/client.ts';
import { sourcesQuery } from '../client/loading.ts';
import { extractList } from '../client/values.ts';
import {
  deepValidation,
  disruptionAssessment,
  institutionSignal,
  predictionAccuracy,
  tradeCandidate,
} from './records.ts';

/**
 * An empty ticker becomes undefined and so drops out of the JSON body, instead of being sent as
 * ''.
 */
export const assessDisruption = ({ name, ticker }: { name: string; ticker: string }) =>
  investPost('/disruption/assess', {
    target_name: name,
    target_type: 'company',
    ticker: ticker || undefined,
  }).then(disruptionAssessment);

const candidates = extractList(tradeCandidate);

/**
 * The keys here are the names under `payloads` that the risk panel destructures, so a rename has
 * to happen in both.
 */
export const candidatesQuery = sourcesQuery(
  'candidates',
  {
    shortSignals: ['/shorts/signals', candidates],
    shortCandidates: ['/disruption/short-candidates', candidates],
    longOpportunities: ['/disruption/long-opportunities', candidates],
  },
  '风险数据加载失败',
);

/**
 * Expects a ticker that isn't empty, which the panel checks first. The limit of 300,000 ms gives
 * the service five minutes.
 */
export const reviewInDepth = ({ ticker, direction }: { ticker: string; direction: string }) =>
  investGet(path`/disruption/trade-validation/${ticker}`, {
    query: { direction },
    // It is examined only now.
    timeoutMs: 300_000,
  }).then(deepValidation);

const signals = extractList(institutionSignal);

export const institutionsQuery = sourcesQuery(
  'institutions',
  {
    funds: ['/funds/13f', signals],
    consensus: ['/funds/13f/consensus', signals],
    layers: ['/funds/13f/layers', signals],
    predictions: ['/predictions?limit=30', signals],
    accuracy: ['/predictions/accuracy', predictionAccuracy],
  },
  '机构/预测数据加载失败',
);
