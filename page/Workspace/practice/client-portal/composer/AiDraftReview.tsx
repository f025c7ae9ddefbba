/*
 * Puts an advisor's draft before a person, who can publish it as it stands, publish an edited
 * version or discard it. The draft comes in as a prop, while the edited text and the editing flag
 * are kept per channel in the store, so they don't depend on this card staying mounted. All three
 * decisions go through one mutation; when it succeeds the draft is removed from the store, which
 * takes the card off the composer.
 */
import { useMutation } from '#page/service/queries/query.ts';
import { Button } from '#page/ui/actions/Button.tsx';
import { Badge } from '#page/ui/data/Badge.tsx';
import { Emoji } from '#page/ui/data/Emoji.tsx';
import { TextArea } from '#page/ui/fields/TextArea.tsx';
import { formatPercent } from '#page/ui/format/index.ts';
import { Card } from '#page/ui/layout/Card.tsx';
import { messagesQuery, reviewAI, type Review } from '../data/api.ts';
import type { ClientAiDraft, SendTarget } from '../data/records.ts';
import { LimitedBadge } from '../conversation/LimitedBadge.tsx';
import { setChannelInput, useChannelInput } from '../data/stores.ts';
import { isWorking, useWorking, workKey } from '../data/work.ts';

interface AiDraftReviewProps {
  channel: string;
  draft: ClientAiDraft;
  /** Without any it can't be published. */
  readers: SendTarget;
}

/** Nothing that an advisor writes reaches the client before a person has read it here. */
export function AiDraftReview({ channel, draft, readers }: AiDraftReviewProps) {
  const edited = useChannelInput(channel, 'editedDraft');
  const editing = useChannelInput(channel, 'editingDraft');
  const working = useWorking(channel);
  // The key is built with the same workKey helper as the composer's send, upload and draft
  // mutations, which ties a review to its channel like the other work there.
  const reviewing = useMutation({
    mutationKey: workKey(channel, 'review'),
    // A failed approve or edit rejects, so onSuccess doesn't run and both draft and edited text
    // stay for another try. A failed reject is swallowed and counts as success.
    mutationFn: async (review: Review) => {
      const told = reviewAI(draft.draft_id, review);
      // Nothing was published, so a discarded draft is gone, whatever the service says.
      await (review.action === 'reject' ? told.catch(() => undefined) : told);
    },
    onSuccess: () =>
      setChannelInput(channel, ({ sentCount }) => ({ draft: null, sentCount: sentCount + 1 })),
    reloads: [messagesQuery(channel).queryKey],
  });
  // Returns a click handler for the given action. isWorking is asked again at the moment of the
  // click, because the disabled state of the buttons dates from the last render. The edited text
  // is sent for 'edit' alone. A reject passes 'all' since it publishes to nobody, which lets a
  // draft be discarded even when readers is empty.
  const review = (action: Review['action']) => () => {
    if (isWorking(channel)) return;
    reviewing.mutate({
      action,
      edited_content: action === 'edit' ? edited : '',
      visible_to: action === 'reject' ? 'all' : readers,
    });
  };
  // Only the flag changes, so cancelling keeps the edited text, and the next press on edit carries
  // on from it.
  const edit = (editingDraft: boolean) => () => setChannelInput(channel, { editingDraft });

  // The two button rows have different keys so that React mounts a new row on switching. Without
  // them the second button would be reused, and the edit button just pressed would turn into
  // cancel while keeping the focus. The check on readers.length also works for 'all', a string of
  // length 3.
  return (
    <Card flush>
      <section aria-label="AI 草稿" className="space-y-2 p-3">
        <div className="flex flex-wrap items-center gap-2">
          <h2 className="font-strong">
            <Emoji>{draft.agent_icon}</Emoji> {draft.agent_name} 草稿 — 审核后发布
          </h2>
          {draft.confidence > 0 && <Badge>置信度 {formatPercent(draft.confidence)}</Badge>}
          <LimitedBadge readers={readers} />
        </div>
        {draft.sources.length > 0 && (
          <p className="flex flex-wrap items-center gap-1 text-caption text-muted">
            来源:
            {draft.sources.map((source, index) => (
              <Badge key={index}>
                <span title={source} className="truncate">
                  {source}
                </span>
              </Badge>
            ))}
          </p>
        )}
        {editing ? (
          <TextArea
            label="修改草稿"
            labelHidden
            rows={4}
            value={edited}
            disabled={working}
            onChange={(editedDraft) => setChannelInput(channel, { editedDraft })}
          />
        ) : (
          <p className="max-h-32 overflow-y-auto wrap-anywhere whitespace-pre-wrap">
            {draft.answer}
          </p>
        )}
        {editing ? (
          <div key="edit" className="flex gap-2">
            <Button
              size="small"
              look="primary"
              disabled={working || !edited.trim() || readers.length === 0}
              onClick={review('edit')}
            >
              发布修改版
            </Button>
            <Button size="small" disabled={working} onClick={edit(false)}>
              取消
            </Button>
          </div>
        ) : (
          <div key="read" className="flex gap-2">
            <Button
              size="small"
              look="primary"
              disabled={working || readers.length === 0}
              onClick={review('approve')}
            >
              发布原文
            </Button>
            <Button size="small" disabled={working} onClick={edit(true)}>
              修改
            </Button>
            <Button size="small" look="quiet" disabled={working} onClick={review('reject')}>
              丢弃
            </Button>
          </div>
        )}
      </section>
    </Card>
  );
}
