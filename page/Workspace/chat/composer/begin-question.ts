import { addToast } from '#page/ui/overlays/toasts/toasts.ts';
import { toTab } from '#page/Workspace/shared/navigation/targets.ts';
import { DraftStore } from '../stores/draft-store.ts';

let begun = '';

/** The click that opens the chat with a question begun. What the user is writing there stays. */
export const toBegunQuestion = (text: string) => (): void => {
  const { draft, setDraft } = DraftStore.getState();
  if (!draft.trim() || draft === begun) setDraft(text);
  else addToast('输入框里没发送的文字保留着，没有换成新的问题', 'info');
  begun = text;
  toTab('chat')();
};
