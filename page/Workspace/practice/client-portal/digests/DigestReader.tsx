/*
 * Shows one digest in full and, while it is a draft, offers to publish it. Publishing sends the
 * digest's id and then reloads the channel's digests by their query key. The status comes from the
 * `digest` prop alone, so the button stays until the parent passes in a digest that is no longer a
 * draft.
 */
import { useMutation } from '#page/service/queries/query.ts';
import { Button } from '#page/ui/actions/Button.tsx';
import { StateBadge } from '#page/ui/data/StateBadge.tsx';
import { PageHeader } from '#page/ui/layout/PageHeader.tsx';
import { Panel } from '#page/ui/layout/Panel.tsx';
import { digestsQuery, publishDigest } from '../data/api.ts';
import type { ChannelDigest } from '../data/records.ts';
import { DIGEST_STATUS } from './kinds.ts';

interface DigestReaderProps {
  channel: string;
  digest: ChannelDigest;
  onBack: () => void;
}

export function DigestReader({ channel, digest, onBack }: DigestReaderProps) {
  const { digest_id, digest_type, title, status, visible_to } = digest;
  const publish = useMutation({
    mutationFn: publishDigest,
    reloads: [digestsQuery(channel).queryKey],
  });
  // Either sign is enough: `[]` has length 0 and counts as internal, while 'all' has length 3 and
  // does not. This picks the note and the button's wording; the request is the same both ways.
  const internal = digest_type === 'internal_memo' || visible_to?.length === 0;
  return (
    <Panel width="reading">
      <PageHeader
        title={title || '未命名文档'}
        mark={<StateBadge looks={DIGEST_STATUS} state={status} />}
        note={internal && '仅专业团队可见'}
        back={{ label: '返回列表', onClick: onBack }}
      >
        {status === 'draft' && (
          <Button look="primary" busy={publish.isPending} onClick={() => publish.mutate(digest_id)}>
            {internal ? '发布给团队' : '发布给客户'}
          </Button>
        )}
      </PageHeader>
      <p className="text-reading wrap-anywhere whitespace-pre-wrap">{digest.content_md}</p>
    </Panel>
  );
}
