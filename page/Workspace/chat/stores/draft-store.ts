import { create } from 'zustand';
import { onUserChange } from '#page/session/fresh-start.ts';
import { outliveReload } from '#page/session/outlive-reload.ts';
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

onUserChange(() => DraftStore.setState(EMPTY));
outliveReload('draft', DraftStore, ({ draft }) => ({ draft }));
