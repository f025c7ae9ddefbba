/*
 * Lists the recorded changes of one brand as rows with action, kind of entry, field and time. The
 * entries come from the ledger store, are narrowed to the brand and cut to the limit, and each one
 * is then drawn by ChangeRow.
 */
import { History } from 'lucide-react';
import { Status } from '#page/ui/data/Status.tsx';
import { formatRunTime, lookUp } from '#page/ui/format/index.ts';
import { Card } from '#page/ui/layout/Card.tsx';
import { Section } from '#page/ui/layout/Section.tsx';
import { EmptyState } from '#page/ui/states/EmptyState.tsx';
import type { Tone } from '#page/ui/look/tone.ts';
import type { LedgerChange } from '../../ledger/records.ts';
import { useBrandLedger } from '../../ledger/store.ts';

/**
 * An action missing from this table is still shown, by its raw name and in the neutral tone.
 */
const ACTIONS: Record<string, { label: string; tone: Tone }> = {
  create: { label: '新建', tone: 'good' },
  update: { label: '更新', tone: 'info' },
  delete: { label: '删除', tone: 'bad' },
};

const TYPES = { brand: '品牌', settlement: '结算' };

/**
 * An update shows both values, with a dash for an empty one: "" to "5" reads "— → 5". Other
 * actions show a single value, and the old one steps in only when the new one is null or
 * undefined.
 */
function ChangeRow({ change }: { change: LedgerChange }) {
  const { entityType, fieldName, oldValue, newValue } = change;
  const action = lookUp(ACTIONS, change.action);
  return (
    <li className="flex min-h-9 items-center gap-2 px-3 text-caption">
      <Status tone={action?.tone ?? 'neutral'}>{action?.label ?? change.action}</Status>
      <span className="shrink-0 text-muted">{lookUp(TYPES, entityType) ?? entityType}</span>
      <span className="truncate tabular-nums">
        {fieldName}:{' '}
        {change.action === 'update' ? (
          <>
            <del className="text-faint">{oldValue || '—'}</del> → {newValue || '—'}
          </>
        ) : (
          (newValue ?? oldValue)
        )}
      </span>
      <time className="ml-auto shrink-0 text-faint">{formatRunTime(change.createdAt)}</time>
    </li>
  );
}

/** What was done to a brand and its settlements, newest first. */
export function ChangeLogList({ brandId, limit = 50 }: { brandId: string; limit?: number }) {
  // Filtering comes before cutting, so other brands' entries do not use up the limit. Nothing is
  // sorted here: the store's list must already run from newest to oldest, or the cut would drop
  // the wrong end.
  const changes = useBrandLedger()
    .changes.filter((change) => change.brandId === brandId)
    .slice(0, limit);
  if (changes.length === 0) return <EmptyState icon={History} title="暂无变更记录" />;
  return (
    <Section title="变更日志">
      <Card flush>
        <ul className="max-h-75 divide-y divide-line overflow-y-auto">
          {changes.map((change) => (
            <ChangeRow key={change.id} change={change} />
          ))}
        </ul>
      </Card>
    </Section>
  );
}
