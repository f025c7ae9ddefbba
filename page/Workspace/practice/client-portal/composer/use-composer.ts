/*
 * Holds the composer's actions: sending text, uploading a file and asking an advisor for a draft.
 * Each is a mutation keyed by channel and kind, and its outcome is written to that channel's input
 * in the store, from which the components read. Readers are first reduced to members still
 * present, and an empty result blocks sending and uploading. Failures go to a toast or, for a
 * file, to its entry in the upload list.
 */
import { useEffect } from 'react';
import { currentUser } from '#page/session/fresh-start.ts';
import { failureText, isUncertain } from '#page/service/errors.ts';
import { makeLocalId } from '#page/service/local-id.ts';
import { useMutation } from '#page/service/queries/query.ts';
import { chooseFiles } from '#page/ui/fields/choose-files.ts';
import { addToast } from '#page/ui/overlays/toasts/toasts.ts';
import { invokeAI, messagesQuery, sendMessage, uploadFile } from '../data/api.ts';
import type { ChannelMember, SendTarget } from '../data/records.ts';
import { setChannelInput, setSession, useChannelInput, type SentFile } from '../data/stores.ts';
import { isWorking, workKey } from '../data/work.ts';

/** The channel whose files are in view: their list tells of a failure itself. */
let shown = '';

/** What the composer does. Channel and readers are those that the user saw when pressing, however late the answer. */
export function useComposer(
  channel: string,
  clientName: string,
  members: ChannelMember[] | undefined,
) {
  // On a change of channel React runs the cleanup before the new effect, so shown is cleared first
  // and then names the new channel. The other order would leave it cleared while a composer is
  // open.
  useEffect(() => {
    shown = channel;
    return () => void (shown = '');
  }, [channel]);
  const text = useChannelInput(channel, 'inputText');
  const chosen = useChannelInput(channel, 'sendTarget');
  const files = useChannelInput(channel, 'files');
  /** Whoever has left the channel reads nothing more. */
  const presentIn = (readers: SendTarget): SendTarget =>
    readers === 'all'
      ? readers
      : readers.filter((id) => members?.some(({ user_id }) => user_id === id));
  // While members is undefined, a list of chosen ids filters down to nothing, so a limited message
  // can't be sent before the members are known; 'all' passes unchanged. The stored choice itself
  // isn't altered.
  const target = presentIn(chosen);
  const hasReaders = target.length > 0;
  const reloads = [messagesQuery(channel).queryKey];
  const sender = currentUser();
  /** By then another client may be on the screen, or another tab; but another user is told nothing. */
  function tellOf(what: string, error: Error): void {
    if (currentUser() === sender)
      addToast(
        `给「${clientName}」的${what}${isUncertain(error) ? '没有得到答复' : '未发出'}：${failureText(error)}`,
        'error',
      );
  }

  // Adds a file or updates it in place, matched by id: with b, a listed, a new state of a gives b,
  // a again, while an unknown c gives c, b, a. The user check keeps a late answer from writing one
  // user's file into the next user's store.
  function list(sent: SentFile): void {
    if (currentUser() !== sender) return;
    setChannelInput(channel, ({ files: all }) => ({
      files: all.some(({ id }) => id === sent.id)
        ? all.map((one) => (one.id === sent.id ? sent : one))
        : [sent, ...all],
    }));
  }
  const unlist = (id: string) =>
    setChannelInput(channel, ({ files: all }) => ({ files: all.filter((one) => one.id !== id) }));

  const sending = useMutation({
    mutationKey: workKey(channel, 'send'),
    // The text is passed on untrimmed because onSuccess compares it with the field's content. If
    // "Hi" was sent and the field now holds "Hi there", " there" remains; if it was changed to
    // "Hello", all of it is kept.
    mutationFn: (sent: { text: string; target: SendTarget }) =>
      sendMessage(channel, sent.text, sent.target),
    onSuccess: (_, sent) =>
      setChannelInput(channel, ({ inputText, sentCount }) => ({
        // What was typed meanwhile is the beginning of the next message.
        inputText: inputText.startsWith(sent.text) ? inputText.slice(sent.text.length) : inputText,
        unsent: false,
        sentCount: sentCount + 1,
      })),
    // The text stays in the field until a send succeeds, so a failure loses no words. The unsent
    // flag is cleared by the next success.
    onError: (error) => {
      setChannelInput(channel, { unsent: true });
      tellOf('消息', error);
    },
    reloads,
  });
  const uploading = useMutation({
    mutationKey: workKey(channel, 'upload'),
    // Readers are checked again at upload time, as a retry may come long after the file was
    // chosen. If u2 has left, ['u1', 'u2'] uploads for u1 alone; if nobody is left, the error puts
    // the file in the list as failed.
    mutationFn: async ({ file, target: readers }: SentFile) => {
      const present = presentIn(readers);
      if (present.length === 0) throw new Error('选定的成员已不在对话中');
      await uploadFile(channel, file, present);
    },
    onMutate: (sent) => list({ ...sent, status: 'uploading' }),
    onSuccess: (_, { id }) => {
      unlist(id);
      setChannelInput(channel, ({ sentCount }) => ({ sentCount: sentCount + 1 }));
    },
    onError: (error, sent) => {
      list({ ...sent, status: 'error', error: failureText(error) });
      if (shown !== channel) tellOf(`文件「${sent.file.name}」`, error);
    },
    reloads,
  });
  const drafting = useMutation({
    mutationKey: workKey(channel, 'draft'),
    mutationFn: (advisor: string) => invokeAI(channel, advisor, text),
    // A new draft replaces the previous one along with its edits: the edited text starts as the
    // advisor's answer, and the card opens for reading.
    onSuccess: (draft) =>
      setChannelInput(channel, { draft, editedDraft: draft.answer, editingDraft: false }),
  });

  return {
    text,
    target,
    hasReaders,
    // isWorking is read at the time of the call, so a second Enter before the next render doesn't
    // send the message twice.
    send: () => {
      if (text.trim() && hasReaders && !isWorking(channel)) sending.mutate({ text, target });
    },
    // One file is taken per call, and closing the chooser without one does nothing. The entry
    // carries everything a retry needs, so retryUpload can be mutate itself and the same id brings
    // the file back to its old place in the list.
    upload: async () => {
      const [file] = await chooseFiles();
      if (!file) return;
      const readers = members?.filter(({ user_id }) => target.includes(user_id));
      uploading.mutate({
        id: makeLocalId('upload_'),
        file,
        target,
        to: target === 'all' ? undefined : readers?.map((one) => one.display_name).join('、'),
        status: 'uploading',
      });
    },
    files,
    retryUpload: uploading.mutate,
    unlist,
    // The menu closes before the answer is there. The text in the field goes along to the advisor
    // and isn't cleared.
    askAdvisor: (advisor: string) => {
      setSession({ showAIMenu: false });
      drafting.mutate(advisor);
    },
  };
}
