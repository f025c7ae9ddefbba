/*
 * Shows one node's facts and the nodes it is tied to. The connections are worked out from the
 * whole graph on each render. Choosing one hands that neighbour to onSelect, and the owner then
 * passes it back as the new node, so a reader can walk along the edges.
 */
import { X } from 'lucide-react';
import { IconButton } from '#page/ui/actions/IconButton.tsx';
import { Facts, LabelValueTile } from '#page/ui/data/Facts.tsx';
import { SignTile } from '#page/ui/data/SignTile.tsx';
import { ListRow } from '#page/ui/layout/ListRow.tsx';
import type { KnowledgeGraph } from './build-graph.ts';
import { nodeColor, type KnowledgeNode } from './canvas/graph.ts';
import { Dot, EDGE_TYPE_LABELS, NODE_TYPE_LABELS } from './marks.tsx';

/**
 * Counts edges, not distinct neighbours. For the finance agent, with 14 edges, its eight
 * categories and first two rules are listed.
 */
const CONNECTIONS_SHOWN = 10;

/**
 * Keeps the order in which the edges were built, so a rule's owner comes before the categories it
 * refers to. Two edges to the same node give two entries.
 */
const connectionsOf = ({ nodes, edges }: KnowledgeGraph, { id }: KnowledgeNode) =>
  edges
    .filter(({ source, target }) => source === id || target === id)
    .slice(0, CONNECTIONS_SHOWN)
    .flatMap(({ source, target, type }) => {
      // The other end is the target when this node is the source, and the source otherwise.
      const other = nodes.find((node) => node.id === (source === id ? target : source));
      // An empty array drops an edge whose other end is not in the graph. The cut to ten comes
      // earlier, so such an edge still uses up a place.
      return other ? [{ other, type }] : [];
    });

interface NodeDetailPaneProps {
  graph: KnowledgeGraph;
  node: KnowledgeNode;
  /**
   * Undefined asks the owner to close the pane.
   */
  onSelect: (node: KnowledgeNode | undefined) => void;
}

export function NodeDetailPane({ graph, node, onSelect }: NodeDetailPaneProps) {
  // The rows are keyed by place because the same neighbour can occur more than once with the same
  // edge type.
  return (
    <aside
      aria-label="节点详情"
      className="pointer-events-auto w-64 shrink-0 overflow-y-auto border-l border-line bg-surface p-2"
    >
      <div className="flex items-center justify-between pl-2">
        <h2 className="font-strong">节点详情</h2>
        <IconButton icon={X} label="关闭" onClick={() => onSelect(undefined)} />
      </div>
      <div className="space-y-4 p-2">
        <div className="flex items-center gap-3">
          <SignTile colour={nodeColor(node)}>
            <span className="font-strong">{node.label[0]}</span>
          </SignTile>
          <div className="min-w-0">
            <p className="font-strong wrap-anywhere">{node.label}</p>
            <p className="text-caption text-muted">
              {NODE_TYPE_LABELS[node.type]} · {node.agentId}
            </p>
          </div>
        </div>
        <Facts>
          <LabelValueTile label="类型" value={NODE_TYPE_LABELS[node.type]} />
          <LabelValueTile label="所属智能体" value={node.agentId} />
          <LabelValueTile label="引用次数" value={node.refCount} />
          {node.category && <LabelValueTile label="分类" value={node.category} />}
        </Facts>
      </div>
      <h3 className="mt-2 border-t border-line p-2 text-caption text-faint">连接关系</h3>
      <ul>
        {connectionsOf(graph, node).map(({ other, type }, place) => (
          <ListRow key={place} onOpen={() => onSelect(other)}>
            <span className="flex items-center gap-2">
              <Dot color={nodeColor(other)} />
              <span className="flex-1 truncate" title={other.label}>
                {other.label}
              </span>
              <span className="shrink-0 text-caption text-muted">{EDGE_TYPE_LABELS[type]}</span>
            </span>
          </ListRow>
        ))}
      </ul>
    </aside>
  );
}
