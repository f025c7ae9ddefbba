/*
 * Arranges everything for writing to a client: advisor menu, quick replies, a draft under review,
 * the upload list, the choice of readers and the message field with its tools. The actions and the
 * filtered target come from useComposer, open menus from the session store, and text, draft and
 * readers from the channel's own input in the store. One target is shared by the selector, the
 * draft review and the field, so they agree on who will read what is sent.
 */
import { Bot, Paperclip, Send, Zap } from 'lucide-react';
import { IconButton } from '#page/ui/actions/IconButton.tsx';
import { actOnEnter } from '#page/ui/fields/keys.ts';
import { MessageField } from '#page/ui/fields/MessageField.tsx';
import { VoiceInputButton } from '#page/Workspace/chat/composer/VoiceInputButton.tsx';
import { UploadList } from '../../../shared/uploads/UploadList.tsx';
import type { ChannelMember } from '../data/records.ts';
import {
  setChannelInput,
  setSession,
  useChannelInput,
  useClientSessionStore,
} from '../data/stores.ts';
import { useWorking } from '../data/work.ts';
import { LimitedBadge } from '../conversation/LimitedBadge.tsx';
import { AdvisorMenu } from './AdvisorMenu.tsx';
import { AiDraftReview } from './AiDraftReview.tsx';
import { QuickReplyMenu } from './QuickReplyMenu.tsx';
import { useComposer } from './use-composer.ts';
import { VisibilitySelector } from './VisibilitySelector.tsx';

interface ClientComposerProps {
  channel: string;
  clientName: string;
  /** Undefined while they are not loaded. */
  members: ChannelMember[] | undefined;
}

export function ClientComposer({ channel, clientName, members }: ClientComposerProps) {
  const composer = useComposer(channel, clientName, members);
  // This target is the stored choice without members who have left, so it can be an empty list
  // even though somebody was chosen. hasReaders is then false, and both sending and uploading are
  // disabled.
  const { text, target, hasReaders, send, upload, askAdvisor } = composer;
  const draft = useChannelInput(channel, 'draft');
  const showAIMenu = useClientSessionStore((session) => session.showAIMenu);
  const showQuickReplies = useClientSessionStore((session) => session.showQuickReplies);
  // Without a kind the question is about the channel as a whole, and it blocks sending and asking
  // an advisor. The three calls with a kind below decide which button shows as busy; the upload
  // button is disabled by a running upload but not by loading.
  const loading = useWorking(channel);
  const uploading = useWorking(channel, 'upload');
  const drafting = useWorking(channel, 'draft');
  const sending = useWorking(channel, 'send');

  // Adds a voice transcript to the text. The updater reads the text at the time the transcript
  // arrives, so words typed in the meantime are kept: "Hello" and "world" become "Hello world",
  // while an empty field takes the words without a leading space.
  const append = (words: string) =>
    setChannelInput(channel, ({ inputText }) => ({
      inputText: inputText ? `${inputText} ${words}` : words,
    }));

  // The upper block is hidden while it has no children, since an empty flex item would still take
  // up a gap. Enter calls the same send as the button but isn't held back by the button's disabled
  // state, which is why send checks its conditions itself.
  return (
    <div className="mx-auto flex min-h-0 w-full max-w-[calc(var(--container-reading)+2rem)] flex-col gap-2 px-4 pt-2 pb-4">
      <div className="relative space-y-2 overflow-y-auto empty:hidden">
        {showAIMenu && <AdvisorMenu disabled={loading} onChoose={askAdvisor} />}
        {showQuickReplies && <QuickReplyMenu channel={channel} />}
        {draft && <AiDraftReview channel={channel} draft={draft} readers={target} />}
        {composer.files.length > 0 && (
          <UploadList
            items={composer.files}
            onRetry={composer.retryUpload}
            onRemove={composer.unlist}
          />
        )}
      </div>
      <VisibilitySelector
        members={members ?? []}
        target={target}
        onChange={(sendTarget) => setChannelInput(channel, { sendTarget })}
      />
      <MessageField
        label="消息"
        placeholder={target === 'all' ? '输入消息（全员可见）...' : '输入私密消息...'}
        value={text}
        onChange={(inputText) => setChannelInput(channel, { inputText })}
        onKeyDown={(event) => actOnEnter(event, send)}
        limited={target !== 'all'}
        above={<LimitedBadge readers={target} />}
        tools={
          <>
            <IconButton
              icon={Paperclip}
              label="上传文件"
              busy={uploading}
              disabled={uploading || !hasReaders}
              onClick={() => void upload()}
            />
            <IconButton
              icon={Bot}
              label="@AI 专家"
              busy={drafting}
              disabled={loading}
              aria-pressed={showAIMenu}
              onClick={() => setSession({ showAIMenu: !showAIMenu })}
            />
            <IconButton
              icon={Zap}
              label="快捷回复"
              aria-pressed={showQuickReplies}
              onClick={() => setSession({ showQuickReplies: !showQuickReplies, qrCategory: '' })}
            />
            <VoiceInputButton onTranscript={append} />
            <IconButton
              primary
              icon={Send}
              label="发送"
              busy={sending}
              disabled={loading || !text.trim() || !hasReaders}
              onClick={send}
            />
          </>
        }
      />
    </div>
  );
}
