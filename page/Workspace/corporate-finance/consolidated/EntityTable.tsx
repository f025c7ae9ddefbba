/*
 * Shows a project's entities as a table, or an empty state when there are none. Deleting is left
 * to the caller, which gets the entity's id.
 */
import { Building2, Trash2 } from 'lucide-react';
import { Table, type Column } from '#page/ui/data/Table.tsx';
import { IconButton } from '#page/ui/actions/IconButton.tsx';
import { lookUp } from '#page/ui/format/index.ts';
import { Card } from '#page/ui/layout/Card.tsx';
import { EmptyState } from '#page/ui/states/EmptyState.tsx';
import type { ConsolidationEntity } from './api.ts';
import { ENTITY_TYPES } from './labels.tsx';

interface Props {
  entities: ConsolidationEntity[];
  onDelete: (id: string) => void;
}

/**
 * A parent shows '-' even if a percentage was sent. For others 80 becomes 80%, and 0 still shows
 * as 0%, because only undefined counts as not given.
 */
const holdingOf = ({ entity_type, ownership_pct }: ConsolidationEntity) =>
  entity_type === 'parent' || ownership_pct === undefined ? '-' : `${ownership_pct}%`;

const columnsFor = (onDelete: Props['onDelete']): Column<ConsolidationEntity>[] => [
  { head: '主体名称', long: 'cut', cell: ({ entity_name }) => entity_name || '-' },
  { head: '主体代码', cell: ({ entity_code }) => entity_code || '-' },
  {
    head: '主体类型',
    // A type without a label shows its raw code, and an empty one shows '-'.
    cell: ({ entity_type }) => lookUp(ENTITY_TYPES, entity_type) ?? (entity_type || '-'),
  },
  { head: '持股比例', figure: true, cell: holdingOf },
  {
    head: '操作',
    // The press goes straight to `onDelete`; no question is asked here.
    cell: ({ id, entity_name }) => (
      <IconButton
        size="small"
        icon={Trash2}
        label={`删除${entity_name}`}
        tip="删除"
        onClick={() => onDelete(id)}
      />
    ),
  },
];

export function EntityTable({ entities, onDelete }: Props) {
  return (
    <Card flush>
      {entities.length === 0 ? (
        <EmptyState icon={Building2} title="暂无主体，请添加母公司和子公司。" />
      ) : (
        <Table
          label="合并主体"
          columns={columnsFor(onDelete)}
          rows={entities}
          rowKey={({ id }) => id}
        />
      )}
    </Card>
  );
}
