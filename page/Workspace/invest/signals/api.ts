import { path } from '#page/service/requests/request.ts';
import { investGet, investPost } from '../client/client.ts';
import { sourcesQuery } from '../client/loading.ts';

export const assessDisruption = ({ name, ticker }: { name: string; ticker: string }) =>
  investPost('/disruption/assess', {
    target_name: name,
    target_type: 'company',
    ticker: ticker || undefined,
  });

export const candidatesQuery = sourcesQuery(
  'candidates',
  {
    shortSignals: '/shorts/signals',
    shortCandidates: '/disruption/short-candidates',
    longOpportunities: '/disruption/long-opportunities',
  },
  '风险数据加载失败',
);

export const reviewInDepth = ({ ticker, direction }: { ticker: string; direction: string }) =>
  investGet(path`/disruption/trade-validation/${ticker}`, { query: { direction } });

export const institutionsQuery = sourcesQuery(
  'institutions',
  {
    funds: '/funds/13f',
    consensus: '/funds/13f/consensus',
    layers: '/funds/13f/layers',
    predictions: '/predictions?limit=30',
    accuracy: '/predictions/accuracy',
  },
  '机构/预测数据加载失败',
);
