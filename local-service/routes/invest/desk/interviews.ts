/*
 * Serves a demo of interview research, in which a seed term leads to a graph of companies, and the
 * graph leads to stock candidates and search tasks. The generate route builds the graph and stores
 * it for the account. The two later routes take the id out of the posted graph and read the stored
 * one, so generate has to come first. Discovering sources stores nothing and merely suggests
 * seeds. Scores derive from names and tickers, and no outside page is fetched.
 */
import { accountRecords, newId } from '#local-service/core/records.ts';
import { HttpError, routes, textOf, type ApiRequest } from '#local-service/http/routes.ts';
import { COMPANIES, scoreOf } from '../market.ts';

type Company = (typeof COMPANIES)[number];

const candidateOf = ({ ticker, name, market, layer, trade }: Company) => ({
  ticker,
  company_name: name,
  market,
  relevance_score: scoreOf(ticker),
  rationale: `访谈中多次提到${trade}的交付瓶颈，该公司处于这一环节。（演示）`,
  related_layers: [layer],
});

/** Each level of depth brings one more company, and who speaks for it. */
function buildGraph(seed: string, seedType: string, depth: number) {
  // A seed that is itself a company is left out, so it gets no edge to itself. A seed that matches
  // no name removes nothing.
  const others = COMPANIES.filter(({ name }) => name !== seed);
  const first = scoreOf(seed) % others.length;
  // The list is doubled so that a slice starting near its end wraps round. With 8 others, a start
  // of 6 and a depth of 2, it takes positions 6, 7 and 0. A depth of 3 takes four companies, so
  // fewer than four others would bring repeats.
  const companies = [...others, ...others].slice(first, first + depth + 1);
  // Signals and verification plan share the ticker as signal_id, which is how a reader joins them.
  // Edges carry the company name instead, and the candidates route matches on that.
  return {
    graph_id: newId('graph'),
    nodes: [
      { node_name: seed, node_type: seedType, why_relevant: '本次图谱的起点。' },
      ...companies.flatMap(({ name, layer, trade }) => [
        {
          node_name: name,
          node_type: 'company',
          why_relevant: `被受访者点名的${trade}供应商。`,
          value_chain_layer: layer,
          value_chain_position: trade,
        },
        {
          node_name: `${name}创始人`,
          node_type: 'guest',
          organization: name,
          why_relevant: '在长访谈中谈到了扩产节奏。',
        },
      ]),
    ],
    edges: companies.map(({ name, trade }) => ({
      from: seed,
      to: name,
      relation: 'mentions',
      relation_label: '提及',
      verification_metric: `${trade}的交期与在手订单`,
      evidence_sources: [{ source_name: '虚构访谈纪要' }],
    })),
    signals: companies.map(({ ticker, layer, trade }) => ({
      signal_id: ticker,
      value_chain_layer: layer,
      signal_grade: scoreOf(trade) >= 70 ? 'A 级' : 'B 级',
      consensus_status: '尚未形成共识',
      core_claim: `${trade}的供给在未来一年仍然偏紧`,
      investment_implication: '先核实订单，再比较估值。',
    })),
    verification_plan: companies.map(({ ticker }) => ({
      signal_id: ticker,
      verification_metric: '合同负债连续两季增长',
    })),
    value_chain_positions: [...new Set(companies.map(({ layer }) => layer))].map((id) => {
      // Never empty, since the layers were collected from these same companies.
      const here = companies.filter(({ layer }) => layer === id);
      return {
        value_chain_layer: id,
        relation_count: here.length,
        position_summary: `瓶颈集中在${here.map(({ trade }) => trade).join('、')}。`,
        nodes: here.map(({ name }) => name),
        listed_company_links: here.map(({ name, ticker }) => `${name} ${ticker}`),
      };
    }),
    stock_candidates: { candidates: companies.slice(0, 1).map(candidateOf) },
    source_quality: { 来源: '虚构的演示数据', 访谈数: companies.length },
  };
}

const graphs = accountRecords<ReturnType<typeof buildGraph>>('invest-interview-graphs', {
  key: 'graph_id',
  missing: '图谱不存在，请重新构建',
});

/**
 * Nothing but the id is read from the posted graph, so changes made to it by the client have no
 * effect. A null or absent graph_result becomes an undefined id instead of a TypeError here.
 */
const graphIn = (request: ApiRequest) =>
  graphs(request).get(
    textOf((request.body.graph_result as { graph_id?: unknown } | null)?.graph_id),
  );

/**
 * Success is fixed at true because failures leave as a thrown HttpError.
 */
const answer = (data: object) => ({ success: true, data });

export const interviewRoutes = routes({
  'POST /api/invest/interview-graph/discover-sources': ({ body }) =>
    answer({
      sources: ['创始人长谈', '供应链夜话', '工程师圆桌'].map((series) => {
        // The same string is name, score input and suggested seed, so it can be posted back as the
        // seed_value of generate.
        const name = `${textOf(body.industry)}${series}`;
        return {
          source_name: name,
          quality_score: scoreOf(name),
          why_relevant: '嘉宾多为一线经营者，常给出可核实的数字。（虚构信源）',
          suggested_seed_type: 'source',
          suggested_seed: name,
        };
      }),
    }),
  'POST /api/invest/interview-graph/generate': (request) => {
    const { seed_value, seed_type, max_depth } = request.body;
    if (!textOf(seed_value)) throw new HttpError(422, '请填写线索');
    // Zero, text or no value falls back to 2, and the rest is held between 1 and 3: 9 becomes 3,
    // and -4 becomes 1.
    const depth = Math.min(3, Math.max(1, Number(max_depth) || 2));
    return answer(graphs(request).add(buildGraph(textOf(seed_value), textOf(seed_type), depth)));
  },
  'POST /api/invest/interview-graph/stock-candidates': (request) => {
    const { edges } = graphIn(request);
    // Covers the companies of all edges, where the stored graph names just its first as a
    // candidate. They come in the order of COMPANIES, not that of the graph.
    return answer({
      candidates: COMPANIES.filter(({ name }) => edges.some(({ to }) => to === name)).map(
        candidateOf,
      ),
    });
  },
  'POST /api/invest/interview-graph/evidence-discovery': (request) =>
    answer({
      note: '本机服务不访问外部网页，以下搜索任务和摘要均为演示。',
      search_tasks: graphIn(request).edges.map((edge) => ({
        ...edge,
        queries: [`${edge.to} 交期`, `${edge.to} 扩产 访谈`],
        search_urls: [`https://search.example/?q=${encodeURIComponent(edge.to)}`],
      })),
      fetched_pages: [
        {
          url: 'https://talks.example/12',
          title: '第 12 期访谈文字稿',
          ok: true,
          excerpt: '「今年的产能已经排满，新产线最快明年二季度投产。」',
        },
        { url: 'https://talks.example/13', ok: false, error: '页面需要登录' },
      ],
    }),
});
