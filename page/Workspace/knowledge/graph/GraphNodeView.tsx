/*
 * Shows one graph node: a card with its label, type and figures, and below it a table of the nodes
 * it is related to. The view keeps no state. Everything drawn comes in through detail, and clicks
 * leave through the two callbacks, with a node id from a table row or the number of the community
 * from the chip.
 */
import { Boxes, Unlink } from 'lucide-react';
import { LinkChip } from '#page/ui/actions/LinkChip.tsx';
import { Card } from '#page/ui/layout/Card.tsx';
import { Section } from '#page/ui/layout/Section.tsx';
import { EmptyState } from '#page/ui/states/EmptyState.tsx';
import type { GraphNodeDetail } from './api.ts';
import { communityName, GraphNodeTypeBadge } from './names.tsx';
import { NodeTable } from './NodeTable.tsx';

interface GraphNodeViewProps {
  detail: GraphNodeDetail;
  onOpenNode: (id: string) => void;
  onOpenCommunity: (id: number) => void;
}

export function GraphNodeView({ detail, onOpenNode, onOpenCommunity }: GraphNodeViewProps) {
  const { node, neighbors } = detail;
  return (
    <>
      <Card>
        <p className="flex items-center gap-2">
          <span className="font-strong wrap-anywhere">{node.label}</span>
          <GraphNodeTypeBadge type={node.type} />
        </p>
        <p className="mt-2 flex flex-wrap items-center gap-x-4 gap-y-1 text-muted">
          {node.ticker && <span className="font-mono">{node.ticker}</span>}
          {node.sector && <span>{node.sector}</span>}
          <span>关联度: {node.degree}</span>
          <LinkChip icon={Boxes} tip="查看所属社区" onClick={() => onOpenCommunity(node.community)}>
            {communityName(node.community_label, node.community)}
          </LinkChip>
        </p>
      </Card>
      <Section title={`关联节点 (${neighbors.length})`}>
        {neighbors.length === 0 ? (
          <EmptyState icon={Unlink} title="无关联节点" />
        ) : (
          <NodeTable
            label="关联节点"
            rows={neighbors}
            more={[
              {
                head: '关系',
                figure: true,
                // The arrow is seen from the node on the card: → means that node is the source of
                // the relation, ← means the row's node is. Neighbours that came without usable
                // edges have an empty edge_type, so their cell shows the arrow alone.
                cell: ({ edge_type, direction }) =>
                  `${edge_type} ${direction === 'outgoing' ? '→' : '←'}`,
              },
            ]}
            onOpen={onOpenNode}
          />
        )}
      </Section>
    </>
  );
}
