/*
 * Asks the service about the graph and turns its loosely shaped answers into fixed types for the
 * views. Schemas accept several names for the same field and fill in defaults, so the views
 * needn't check for gaps. The overview and the search are offered as queries, the details of a
 * node or a community as plain functions. Each decides for itself which failures to pass on and
 * which to answer with less.
 */
import { mayPass, ServiceError, statusOf } from '#page/service/errors.ts';
import { queryOptions } from '#page/service/queries/query.ts';
import { path, requestJson } from '#page/service/requests/request.ts';
import {
  flag,
  list,
  mapped,
  member,
  number,
  optional,
  record,
  text,
  withDefault,
  type Infer,
  type Schema,
} from '#page/service/requests/schema.ts';
import { roundTo } from '#page/ui/format/index.ts';

const GRAPH_API_BASE = '/api/graph';

const failed = (what: string) => `${what}加载失败`;

/**
 * The second group holds fields that go by several names. A node without a label is shown by its
 * id, one without a type becomes unknown, and one without a community gets -1.
 */
const normalizeGraphNode = record(
  {
    id: text,
    community: withDefault(number, -1),
    community_label: text,
    degree: number,
    ticker: text,
    sector: text,
  },
  {
    label: member(text, 'label', 'id'),
    type: withDefault(member(text, 'type', 'file_type', 'node_type'), 'unknown'),
  },
);
export type GraphNode = Infer<typeof normalizeGraphNode>;

const graphNodes = (key: string): Schema<GraphNode[]> => list(normalizeGraphNode, key);

/**
 * Reads the figures under either of their names. If the service gives no average degree, it is
 * worked out here: every edge counts at both of its ends, so 10 nodes and 15 edges give 2 × 15 /
 * 10 = 3. Without nodes it is 0, which avoids a division by zero.
 */
function graphStats(raw: unknown) {
  const nodes = member(number, 'total_nodes', 'nodes')(raw);
  const edges = member(number, 'total_edges', 'edges')(raw);
  const { avg_degree } = record({ avg_degree: optional(number) })(raw);
  return {
    nodes,
    edges,
    communities: member(number, 'total_communities', 'communities')(raw),
    avg_degree: avg_degree ?? (nodes > 0 ? roundTo((2 * edges) / nodes, 2) : 0),
  };
}
export type GraphStats = Infer<typeof graphStats>;

const graphCommunity = record({ id: number, label: text, size: number, top_nodes: list(text) });
export type GraphCommunity = Infer<typeof graphCommunity>;

/** Whether the service has a graph to show. */
const checkGraphHealth = (signal: AbortSignal): Promise<boolean> =>
  requestJson(`${GRAPH_API_BASE}/health`, member(flag, 'loaded'), { signal }).catch(
    (error: unknown) => {
      // Whoever doesn't know the question, or answers with a web page, has none.
      const status = statusOf(error);
      // These are thrown on, so that a passing fault or a lost login is shown as an error with a
      // retry and not as a missing graph.
      if (mayPass(error) || status === 401 || status === 403) throw error;
      return false;
    },
  );

const fetchGraphStats = (signal: AbortSignal) =>
  requestJson(`${GRAPH_API_BASE}/stats`, graphStats, { signal, refused: failed('图谱统计') });

const fetchGraphCommunities = (signal: AbortSignal) =>
  requestJson(`${GRAPH_API_BASE}/communities`, list(graphCommunity, 'communities'), {
    query: { min_size: 5, limit: 100 },
    signal,
    refused: failed('知识社区'),
  });

/** Null where the service has no graph. */
export const overviewQuery = queryOptions({
  queryKey: ['graph', 'overview'],
  queryFn: async ({ signal }) => {
    // The health check comes first and alone, so a service without a graph is never asked for
    // figures it can't give. After it both requests run together, and if one fails the whole
    // overview fails.
    if (!(await checkGraphHealth(signal))) return null;
    const [stats, communities] = await Promise.all([
      fetchGraphStats(signal),
      fetchGraphCommunities(signal),
    ]);
    return { stats, communities };
  },
});

function searchResult(raw: unknown) {
  const results = graphNodes('results')(raw);
  // Where the service names no count, the number of nodes it sent is used.
  return { count: withDefault(member(number, 'count', 'total'), results.length)(raw), results };
}

const searchGraphNodes = (q: string, signal: AbortSignal) =>
  requestJson(`${GRAPH_API_BASE}/search`, searchResult, { query: { q, limit: 30 }, signal });

/** Null for an empty text. */
export const searchQuery = (wanted: string) =>
  queryOptions({
    queryKey: ['graph', 'search', wanted],
    // The key holds the text as typed, so each text has its own entry. Only the test for emptiness
    // trims it; a blank text is answered here without a request.
    queryFn: ({ signal }) => (wanted.trim() ? searchGraphNodes(wanted, signal) : null),
  });

interface GraphNeighbor {
  node: GraphNode;
  edge_type: string;
  direction: 'outgoing' | 'incoming';
}

const neighborhood = record({
  nodes: list(normalizeGraphNode),
  edges: list(record({ source: text, target: text, relation: text, type: text })),
});

/**
 * Builds one entry for each relation, not for each node: a neighbour that is both supplier and
 * shareholder appears twice. Edges say who is related and how, while nodes supply the details,
 * matched by id.
 */
function neighborsOf(id: string, { nodes, edges }: Infer<typeof neighborhood>): GraphNeighbor[] {
  const byId = new Map(nodes.map((node) => [node.id, node]));
  // The answer also holds the edges between the neighbours themselves.
  const own = edges.filter(({ source, target }) => source === id || target === id);
  const neighbors = own.flatMap(({ source, target, relation, type }): GraphNeighbor[] => {
    const outgoing = source === id;
    // The node at the other end of the edge. If the answer doesn't include it, the edge is left
    // out, as there would be nothing to show or open.
    const node = byId.get(outgoing ? target : source);
    const direction = outgoing ? 'outgoing' : 'incoming';
    return node ? [{ node, edge_type: relation || type, direction }] : [];
  });
  // Without a usable edge, the returned nodes are still listed, apart from the node itself. They
  // carry an empty relation and count as outgoing.
  if (neighbors.length > 0) return neighbors;
  return nodes
    .filter((node) => node.id !== id)
    .map((node) => ({ node, edge_type: '', direction: 'outgoing' }));
}

export interface GraphNodeDetail {
  node: GraphNode;
  neighbors: GraphNeighbor[];
}

/**
 * Both requests start together, but they weigh differently: without the node there is nothing to
 * show and the call fails, while refused neighbours only leave the list empty.
 */
export async function fetchGraphNodeDetail(id: string): Promise<GraphNodeDetail> {
  const [node, neighbors] = await Promise.all([
    requestJson(GRAPH_API_BASE + path`/node/${id}`, normalizeGraphNode),
    requestJson(
      GRAPH_API_BASE + path`/neighbors/${id}`,
      mapped(neighborhood, (near) => neighborsOf(id, near)),
      { query: { depth: 1, limit: 50 } },
    ).catch((error: unknown) => {
      // Only failures of the service are swallowed; an error of any other kind still surfaces.
      if (error instanceof ServiceError) return [];
      throw error;
    }),
  ]);
  return { node, neighbors };
}

/**
 * The id asked for is filled in if the answer doesn't repeat it. For the node count, a stated
 * total is named ahead of the number returned.
 */
export const fetchGraphCommunityDetail = (id: number) =>
  requestJson(GRAPH_API_BASE + path`/community/${id}`, (raw) => ({
    ...record({ community_id: withDefault(number, id), label: text, edge_count: number })(raw),
    node_count: member(number, 'node_count', 'total_nodes', 'returned')(raw),
    nodes: graphNodes('nodes')(raw),
  }));
export type GraphCommunityDetail = Awaited<ReturnType<typeof fetchGraphCommunityDetail>>;
