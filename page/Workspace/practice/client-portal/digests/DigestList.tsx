/*
 * Shows a channel's digests as rows in a card, or an empty state when there are none. Each row
 * takes its icon and type label from DIGEST_TYPES and its badge from DIGEST_STATUS. A click passes
 * the digest's id up through `onOpen`, so the caller decides what opening means.
 */
import { FileText, Lock } from 'lucide-react';
import { StateBadge } from '#page/ui/data/StateBadge.tsx';
import { formatDateTime, lookUp } from '#page/ui/format/index.ts';
import { Card } from '#page/ui/layout/Card.tsx';
import { ListRow } from '#page/ui/layout/ListRow.tsx';
import { EmptyState } from '#page/ui/states/EmptyState.tsx';
import type { ChannelDigest } from '../data/records.ts';
import { DIGEST_STATUS, DIGEST_TYPES } from './kinds.ts';

function DigestRow({ digest, onOpen }: { digest: ChannelDigest; onOpen: () => void }) {
  // The lock shows for every `visible_to` other than 'all', an empty list included.
  const { title, status, digest_type, created_at, visible_to } = digest;
  // A type that DIGEST_TYPES doesn't hold leaves `kind` undefined. The row then takes the FileText
  // icon, and the caption drops the label before joining, so just the date shows, without a stray
  // separator.
  const kind = DIGEST_TYPES.find(({ id }) => id === digest_type);
  const Icon = kind?.icon ?? FileText;
  return (
    <ListRow onOpen={onOpen}>
      <span className="flex items-center gap-2">
        <Icon aria-hidden className="text-muted" />
        <span className="flex-1 truncate">{title || '未命名文档'}</span>
        <StateBadge
          looks={DIGEST_STATUS}
          state={lookUp(DIGEST_STATUS, status) ? status : 'draft'}
        />
      </span>
      <span className="flex items-center pl-6 text-caption whitespace-pre text-muted">
        {[kind?.label, created_at && formatDateTime(created_at)].filter(Boolean).join(' · ')}
        {visible_to !== 'all' && (
          <>
            <Lock aria-hidden className="ml-3 size-3" /> 限定可见
          </>
        )}
      </span>
    </ListRow>
  );
}

interface DigestListProps {
  digests: ChannelDigest[];
  onOpen: (digest: string) => void;
}

export function DigestList({ digests, onOpen }: DigestListProps) {
  if (digests.length === 0)
    return (
      <EmptyState
        icon={FileText}
        title="暂无文档"
        text="点击「生成报告」，AI 自动从聊天记录中提取结构化文档"
      />
    );
  // The index stands in as key for a digest whose id is empty.
  return (
    <Card flush>
      <ul className="p-1">
        {digests.map((digest, index) => (
          <DigestRow
            key={digest.digest_id || index}
            digest={digest}
            onOpen={() => onOpen(digest.digest_id)}
          />
        ))}
      </ul>
    </Card>
  );
}
