import { useMutation } from '#page/service/queries/query.ts';
import { chooseFiles } from '#page/ui/fields/choose-files.ts';
import { invokeAI, messagesQuery, sendMessage, uploadFile } from '../data/api.ts';
import type { SendTarget } from '../data/records.ts';
import { setChannelInput, setSession, useChannelInput } from '../data/stores.ts';
import { isWorking, workKey } from '../data/work.ts';

/** What the composer does. Channel and readers are those that the user saw when pressing, however late the answer. */
export function useComposer(channel: string) {
  const text = useChannelInput(channel, 'inputText');
  const target = useChannelInput(channel, 'sendTarget');
  const reloads = [messagesQuery(channel).queryKey];

  const sending = useMutation({
    mutationKey: workKey(channel, 'send'),
    mutationFn: (sent: { text: string; target: SendTarget }) =>
      sendMessage(channel, sent.text, sent.target),
    onSuccess: (_, sent) =>
      setChannelInput(channel, ({ inputText, sentCount }) => ({
        // What was typed meanwhile is the beginning of the next message.
        inputText: inputText.startsWith(sent.text) ? inputText.slice(sent.text.length) : inputText,
        sentCount: sentCount + 1,
      })),
    reloads,
  });
  const uploading = useMutation({
    mutationKey: workKey(channel, 'upload'),
    mutationFn: (sent: { file: File; target: SendTarget }) =>
      uploadFile(channel, sent.file, sent.target),
    onSuccess: () => setChannelInput(channel, ({ sentCount }) => ({ sentCount: sentCount + 1 })),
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
    send: () => {
      if (text.trim() && !isWorking(channel)) sending.mutate({ text, target });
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
