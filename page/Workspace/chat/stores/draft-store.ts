import { create } from 'zustand';
import { onUserChange } from '#page/session/fresh-start.ts';
import { askBackEnd } from '#page/service/bridge.ts';
import { currentAccount } from '#page/service/sign-in/account.ts';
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

/** In the local database, by account: there again after the next start, and for nobody else. */
const STORED_AS = 'chat_draft';
const SAVE_MS = 500;

/** Whose draft it is, and what of it is stored. */
let owner: string | undefined;
let stored = '';
let timer: ReturnType<typeof setTimeout> | undefined;

function save(): void {
  clearTimeout(timer);
  const { draft } = DraftStore.getState();
  if (draft === stored) return;
  stored = draft;
  void askBackEnd(({ lists }) => lists.write(STORED_AS, draft, owner));
}

async function restore(): Promise<void> {
  const account = currentAccount();
  [owner, stored] = [account, ''];
  if (account === undefined) return;
  const text = await askBackEnd(({ lists }) => lists.read(STORED_AS, account));
  if (!text || owner !== account) return;
  // Somebody may have begun to type.
  const { draft, setDraft } = DraftStore.getState();
  stored = text;
  setDraft(draft ? `${text}\n${draft}` : text);
}

DraftStore.subscribe(({ draft }) => {
  clearTimeout(timer);
  // What was sent must not come back.
  if (draft === '') save();
  else timer = setTimeout(save, SAVE_MS);
});
onUserChange(() => {
  save();
  [owner, stored] = [undefined, ''];
  DraftStore.setState(EMPTY);
  void restore();
});
for (const leaving of ['beforeunload', 'pagehide']) globalThis.addEventListener(leaving, save);
void restore();
