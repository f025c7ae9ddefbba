/*
 * Answers questions about the graph that was built when graph-data loaded. Each request filters
 * the shared arrays afresh and changes nothing in them; sorting makes copies. Lists put the best
 * connected nodes first and are cut by a limit from the query.
 */
import { HttpError, routes } from '#local-service/http/routes.ts';
import { graph, type GraphNode } from './graph-data.ts';

const members = (community: number) => graph.nodes.filter((node) => node.community === community);
const byDegree = (a: GraphNode, b: GraphNode) => b.degree - a.degree;

/**
 * Needs the exact id; a partial name belongs in the search.
 */
function nodeOf(id: string): GraphNode {
  const node = graph.nodes.find((one) => one.id === id);
  if (!node) throw new HttpError(404, '节点不存在');
  return node;
}

export const graphRoutes = routes({
  'GET /api/graph/health': () => ({ loaded: true, demo: true }),
  'GET /api/graph/stats': () => ({
    total_nodes: graph.nodes.length,
    total_edges: graph.edges.length,
    total_communities: graph.industries.length,
  }),
  'GET /api/graph/communities': ({ query }) => ({
    communities: graph.industries
      .map((label, id) => {
        // The id is the industry's position before small communities are filtered out, so it stays
        // valid for the community address.
        const nodes = members(id).toSorted(byDegree);
        return {
          id,
          label,
          size: nodes.length,
          top_nodes: nodes.slice(0, 5).map((node) => node.label),
        };
      })
      .filter(({ size }) => size >= Number(query.get('min_size') ?? 0))
      .slice(0, Number(query.get('limit') ?? 50)),
  }),
  'GET /api/graph/search': ({ query }) => {
    // An empty search text is contained in any text, so it finds the whole graph.
    const wanted = (query.get('q') ?? '').trim().toLowerCase();
    const found = graph.nodes
      .filter(({ label, type, ticker }) =>
        `${label} ${type} ${ticker}`.toLowerCase().includes(wanted),
      )
      .toSorted(byDegree);
    // The count is taken before the cut, so it can exceed the number of results.
    return { count: found.length, results: found.slice(0, Number(query.get('limit') ?? 20)) };
  },
  'GET /api/graph/node/{id}': ({ path }) => nodeOf(path.id),
  'GET /api/graph/neighbors/{id}': ({ path, query }) => {
    const { id } = nodeOf(path.id);
    // The limit cuts edges, and the nodes are gathered from what is left, so no node comes without
    // its edge.
    const edges = graph.edges
      .filter(({ source, target }) => source === id || target === id)
      .slice(0, Number(query.get('limit') ?? 50));
    // A neighbour joined by two edges appears once.
    const near = new Set(edges.flatMap(({ source, target }) => [source, target]));
    near.delete(id);
    return { nodes: [...near].map(nodeOf), edges };
  },
  'GET /api/graph/community/{id}': ({ path }) => {
    // Text that is no number becomes NaN, which equals no community and so ends in 404.
    const id = Number(path.id);
    const nodes = members(id).toSorted(byDegree);
    if (nodes.length === 0) throw new HttpError(404, '板块不存在');
    // Only edges with both ends in the community count; a deal with another industry is left out.
    const inside = new Set(nodes.map((node) => node.id));
    return {
      community_id: id,
      label: graph.industries[id],
      node_count: nodes.length,
      edge_count: graph.edges.filter((edge) => inside.has(edge.source) && inside.has(edge.target))
        .length,
      nodes,
    };
  },
});
