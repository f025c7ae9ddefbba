import { create } from 'zustand';
import { useAuthStore } from '#page/service/auth-store.ts';
import type { ChatAttachment } from './records.ts';

interface Draft {
  /** What stands in the composer, whichever panel shows it. */
  draft: string;
  attachments: ChatAttachment[];
  setDraft: (draft: string) => void;
  setAttachments: (attachments: ChatAttachment[]) => void;
  clearDraft: () => void;
}

const EMPTY = { draft: '', attachments: [] };

export const DraftStore = create<Draft>()((set) => ({
  ...EMPTY,
  setDraft: (draft) => set({ draft }),
  setAttachments: (attachments) => set({ attachments }),
  clearDraft: () => set(EMPTY),
}));

const nameOf = ({ user } = useAuthStore.getState()) => user?.userId ?? user?.email;
let writer = nameOf();

// Whoever signs out and in again finds the text as it was; another user does not.
useAuthStore.subscribe((state) => {
  const name = nameOf(state);
  if (name === undefined || name === writer) return;
  if (writer !== undefined) DraftStore.getState().clearDraft();
  writer = name;
});
