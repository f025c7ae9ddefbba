/*
 * Lists the nodes of one community in a table and narrows them by what is typed, without asking
 * the service again. Opening a node is left to the parent.
 */
import { SearchX } from 'lucide-react';
import { useState } from 'react';
import { SearchField } from '#page/ui/fields/SearchField.tsx';
import { EmptyState } from '#page/ui/states/EmptyState.tsx';
import type { GraphCommunityDetail } from './api.ts';
import { nodeTypeName } from './names.tsx';
import { NodeTable } from './NodeTable.tsx';

interface GraphCommunityViewProps {
  community: GraphCommunityDetail;
  onOpenNode: (id: string) => void;
}

export function GraphCommunityView({ community, onOpenNode }: GraphCommunityViewProps) {
  const [filter, setFilter] = useState('');
  // An empty filter matches every node. Labels are compared without regard to case, types and
  // their shown names exactly: 'abc' finds the label 'ABC' but not a type 'ABC'.
  const listed = community.nodes.filter(
    ({ label, type }) =>
      label.toLowerCase().includes(filter.toLowerCase()) ||
      type.includes(filter) ||
      nodeTypeName(type).includes(filter),
  );
  // The counts come from the community itself and stay the same while the table is filtered.
  return (
    <div className="space-y-3">
      <div className="flex items-center justify-between gap-4">
        <p className="text-muted tabular-nums">
          {community.node_count} 节点 · {community.edge_count} 边
        </p>
        <SearchField label="过滤节点" placeholder="过滤节点…" value={filter} onChange={setFilter} />
      </div>
      {listed.length === 0 ? (
        <EmptyState icon={SearchX} title="无匹配节点" />
      ) : (
        <NodeTable
          label="社区内的节点"
          rows={listed.map((node) => ({ node }))}
          more={[{ head: '关联度', figure: true, cell: ({ node }) => `度 ${node.degree}` }]}
          onOpen={onOpenNode}
        />
      )}
    </div>
  );
}
