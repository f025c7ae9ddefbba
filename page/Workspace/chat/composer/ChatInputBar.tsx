/*
 * Draws the chat's message field with its counter, its tools and the row of attached files. It
 * holds no text of its own: the draft comes in as `input` and goes back through `setInput`, and
 * the length checks are worked out from it on each render. A draft over the limit may stand in the
 * field, marked invalid, but the send button stays off until it is cut down.
 */
import { Send } from 'lucide-react';
import type { KeyboardEvent, Ref } from 'react';
import { IconButton } from '#page/ui/actions/IconButton.tsx';
import { MessageField } from '#page/ui/fields/MessageField.tsx';
import type { ChatAttachment } from '../stores/records.ts';
import { AttachmentRow } from './attach/AttachmentRow.tsx';
import { FileAttachButton } from './attach/FileAttachButton.tsx';
import { ImageAttachButton } from './attach/ImageAttachButton.tsx';
import { VoiceInputButton } from './VoiceInputButton.tsx';

export const CHAT_INPUT_LIMIT = 4000;
const CHAT_COUNTER_THRESHOLD = 300;

/**
 * Hidden below 300 characters. From 3,600, nine tenths of the limit, the count turns to the
 * warning colour; exactly 4,000 still counts as near, and 4,001 shows an excess of 1.
 */
function Counter({ length }: { length: number }) {
  if (length < CHAT_COUNTER_THRESHOLD) return null;
  const excess = length - CHAT_INPUT_LIMIT;
  const near = length >= CHAT_INPUT_LIMIT * 0.9;
  const colour = excess > 0 ? 'text-bad' : near ? 'text-warn' : 'text-faint';
  return (
    <p className={`px-2 text-caption tabular-nums ${colour}`}>
      {excess > 0
        ? `已超出 ${excess} 字，请删减后发送；整份文件请用 📎 上传`
        : `${length.toLocaleString('zh-CN')} / ${CHAT_INPUT_LIMIT.toLocaleString('zh-CN')}`}
    </p>
  );
}

interface ChatInputBarProps {
  input: string;
  setInput: (input: string) => void;
  textareaRef: Ref<HTMLTextAreaElement>;
  onKeyDown: (event: KeyboardEvent) => void;
  onSend: () => void;
  /**
   * Without this callback neither the row of files nor the file button is drawn.
   */
  onAttach?: (files: ChatAttachment[]) => void;
  onImage?: (b64: string, name: string) => void;
  attachedFiles?: ChatAttachment[];
  isLoading: boolean;
}

/** Where the user writes to the experts. */
export function ChatInputBar(props: ChatInputBarProps) {
  const { input, setInput, onAttach, onImage, attachedFiles = [], isLoading } = props;
  const tooLong = input.length > CHAT_INPUT_LIMIT;
  // Files alone are enough to send; a text of nothing but spaces is not.
  const something = input.trim() !== '' || attachedFiles.length > 0;

  // A change that isn't `whole` is dropped when it would grow past the limit, but one that
  // shortens the text passes even above it. From 4,200 characters, 4,201 is ignored and 4,199 is
  // taken, so the user can work down to 4,000.
  const change = (text: string, whole: boolean) => {
    // What was pasted or dictated may be too long: sent in part, it would be answered in part.
    if (whole || text.length <= CHAT_INPUT_LIMIT || text.length < input.length) setInput(text);
  };
  return (
    <MessageField
      ref={props.textareaRef}
      data-home
      label="输入问题"
      placeholder="输入问题，或用 📎 上传发票/文件..."
      value={input}
      onChange={change}
      onKeyDown={props.onKeyDown}
      invalid={tooLong}
      above={onAttach && <AttachmentRow files={attachedFiles} onAttach={onAttach} />}
      below={<Counter length={input.length} />}
      tools={
        <>
          {onAttach && <FileAttachButton />}
          <VoiceInputButton onTranscript={(text) => setInput(input ? `${input} ${text}` : text)} />
          {onImage && <ImageAttachButton onImage={onImage} />}
          <IconButton
            primary
            icon={Send}
            busy={isLoading}
            label={isLoading ? 'sending' : 'send message'}
            tip={isLoading ? '正在回答' : '发送'}
            disabled={isLoading || tooLong || !something}
            onClick={props.onSend}
          />
        </>
      }
    />
  );
}
