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

const nameOf = ({ user } = useAuthStore.getState()) => user?.userId ?? user?.email;
let writer = nameOf();

/** A text begun is still there after a restart, for the one who wrote it. */
const place = (): string => `kiv_draft_${writer}`;
const kept = (): string => (writer === undefined ? '' : (localStorage.getItem(place()) ?? ''));

export const DraftStore = create<Draft>()((set) => ({
  ...EMPTY,
  draft: kept(),
  setDraft: (draft) => set({ draft }),
  setAttachments: (attachments) => set({ attachments }),
  clearDraft: () => set(EMPTY),
}));

DraftStore.subscribe(({ draft }, before) => {
  if (draft === before.draft || writer === undefined) return;
  if (draft) localStorage.setItem(place(), draft);
  else localStorage.removeItem(place());
});

// Whoever signs out and in again finds the text as it was; another user does not.
useAuthStore.subscribe((state) => {
  const name = nameOf(state);
  if (name === undefined || name === writer) return;
  writer = name;
  DraftStore.setState({ ...EMPTY, draft: kept() });
});
