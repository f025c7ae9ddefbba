import { History } from 'lucide-react';
import { useMemo, useState } from 'react';
import { Status } from '#page/ui/data/Status.tsx';
import { SelectField } from '#page/ui/fields/SelectField.tsx';
import { formatRunTime, lookUp } from '#page/ui/format/index.ts';
import { Card } from '#page/ui/layout/Card.tsx';
import { Section } from '#page/ui/layout/Section.tsx';
import { EmptyState } from '#page/ui/states/EmptyState.tsx';
import type { Tone } from '#page/ui/look/tone.ts';
import { loadChangeLog, type ChangeLogEntry } from '../../../shared/undo/records.ts';

const ACTIONS: Record<string, { label: string; tone: Tone }> = {
  create: { label: '新建', tone: 'good' },
  update: { label: '更新', tone: 'info' },
  delete: { label: '删除', tone: 'bad' },
};

const TYPES = [
  { value: '', label: '全部类型' },
  { value: 'brand', label: '品牌' },
  { value: 'settlement', label: '结算' },
  { value: 'system', label: '系统' },
];

function ChangeRow({ entry }: { entry: ChangeLogEntry }) {
  const { fieldName, oldValue, newValue } = entry;
  const action = lookUp(ACTIONS, entry.action);
  return (
    <li className="flex min-h-9 items-center gap-2 px-3 text-caption">
      <Status tone={action?.tone ?? 'neutral'}>{action?.label ?? entry.action}</Status>
      <span className="text-muted">
        {TYPES.find(({ value }) => value === entry.entityType)?.label ?? entry.entityType}{' '}
        {entry.entityId.slice(0, 8)}
      </span>
      {fieldName && (
        <span className="truncate">
          {fieldName}: {oldValue && <del className="text-faint">{oldValue}</del>}
          {oldValue && newValue && ' → '}
          {newValue}
        </span>
      )}
      <time className="ml-auto shrink-0 text-faint">{formatRunTime(entry.createdAt)}</time>
    </li>
  );
}

interface ChangeLogListProps {
  /** Left out, the user chooses. */
  entityType?: string;
  entityId: string;
  limit?: number;
}

export function ChangeLogList({ entityType, entityId, limit = 50 }: ChangeLogListProps) {
  const [type, setType] = useState(entityType ?? '');
  const entries = useMemo(
    () => loadChangeLog(type || undefined, entityId, limit),
    [type, entityId, limit],
  );
  if (entries.length === 0) return <EmptyState icon={History} title="暂无变更记录" />;
  const filter = !entityType && (
    <SelectField label="类型" labelHidden options={TYPES} value={type} onChange={setType} />
  );
  return (
    <Section title="变更日志" aside={filter}>
      <Card flush>
        <ul className="max-h-75 divide-y divide-line overflow-y-auto">
          {entries.map((entry) => (
            <ChangeRow key={entry.id} entry={entry} />
          ))}
        </ul>
      </Card>
    </Section>
  );
}
