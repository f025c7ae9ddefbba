import { Table, type Column } from '#page/ui/data/Table.tsx';
import { Card } from '#page/ui/layout/Card.tsx';
import type { GraphNode } from './api.ts';
import { GraphNodeTypeBadge } from './names.tsx';

const NODE_COLUMNS: Column<{ node: GraphNode }>[] = [
  { head: '名称', long: 'cut', cell: ({ node }) => node.label },
  { head: '类型', cell: ({ node }) => <GraphNodeTypeBadge type={node.type} /> },
];

interface NodeTableProps<Row> {
  label: string;
  rows: Row[];
  /** Columns behind the node's name and type. */
  more?: Column<Row>[];
  onOpen: (id: string) => void;
}

/** Nodes to walk on to. One node may stand in several rows, once for each relation. */
export function NodeTable<Row extends { node: GraphNode }>(props: NodeTableProps<Row>) {
  const { label, rows, more = [], onOpen } = props;
  return (
    <Card flush>
      <Table<Row & { place: number }>
        label={label}
        headHidden
        rows={rows.map((row, place) => ({ ...row, place }))}
        rowKey={({ place }) => String(place)}
        onOpen={({ node }) => onOpen(node.id)}
        columns={[...NODE_COLUMNS, ...more]}
      />
    </Card>
  );
}
