import { currentUser } from '#page/session/fresh-start.ts';
import { failureText } from '#page/service/errors.ts';
import { useMutation } from '#page/service/queries/query.ts';
import { chooseFiles } from '#page/ui/fields/choose-files.ts';
import { addToast } from '#page/ui/overlays/toasts/toasts.ts';
import { invokeAI, messagesQuery, sendMessage, uploadFile } from '../data/api.ts';
import type { ChannelMember, SendTarget } from '../data/records.ts';
import { setChannelInput, setSession, useChannelInput } from '../data/stores.ts';
import { isWorking, workKey } from '../data/work.ts';

/** What the composer does. Channel and readers are those that the user saw when pressing, however late the answer. */
export function useComposer(
  channel: string,
  clientName: string,
  members: ChannelMember[] | undefined,
) {
  const text = useChannelInput(channel, 'inputText');
  const chosen = useChannelInput(channel, 'sendTarget');
  // Whoever has left the channel reads nothing more.
  const target =
    chosen === 'all'
      ? chosen
      : chosen.filter((id) => members?.some(({ user_id }) => user_id === id));
  const hasReaders = target.length > 0;
  const reloads = [messagesQuery(channel).queryKey];
  const sender = currentUser();
  /** By then another client may be on the screen, or another tab; but another user is told nothing. */
  function tellOf(what: string, error: Error): void {
    if (currentUser() === sender)
      addToast(`给「${clientName}」的${what}未发出：${failureText(error)}`, 'error');
  }

  const sending = useMutation({
    mutationKey: workKey(channel, 'send'),
    mutationFn: (sent: { text: string; target: SendTarget }) =>
      sendMessage(channel, sent.text, sent.target),
    onSuccess: (_, sent) =>
      setChannelInput(channel, ({ inputText, sentCount }) => ({
        // What was typed meanwhile is the beginning of the next message.
        inputText: inputText.startsWith(sent.text) ? inputText.slice(sent.text.length) : inputText,
        unsent: false,
        sentCount: sentCount + 1,
      })),
    onError: (error) => {
      setChannelInput(channel, { unsent: true });
      tellOf('消息', error);
    },
    reloads,
  });
  const uploading = useMutation({
    mutationKey: workKey(channel, 'upload'),
    mutationFn: (sent: { file: File; target: SendTarget }) =>
      uploadFile(channel, sent.file, sent.target),
    onSuccess: () => setChannelInput(channel, ({ sentCount }) => ({ sentCount: sentCount + 1 })),
    onError: (error, { file }) => tellOf(`文件“${file.name}”`, error),
    reloads,
  });
  const drafting = useMutation({
    mutationKey: workKey(channel, 'draft'),
    mutationFn: (advisor: string) => invokeAI(channel, advisor, text),
    onSuccess: (draft) =>
      setChannelInput(channel, { draft, editedDraft: draft.answer, editingDraft: false }),
  });

  return {
    text,
    target,
    hasReaders,
    send: () => {
      if (text.trim() && hasReaders && !isWorking(channel)) sending.mutate({ text, target });
    },
    upload: async () => {
      const [file] = await chooseFiles();
      if (file) uploading.mutate({ file, target });
    },
    askAdvisor: (advisor: string) => {
      setSession({ showAIMenu: false });
      drafting.mutate(advisor);
    },
  };
}
