import { create } from 'zustand';
import { onUserChange } from '#page/session/fresh-start.ts';
import { askBackEnd } from '#page/service/bridge.ts';
import { currentAccount } from '#page/service/sign-in/account.ts';
import { isRecord, parseJson } from '#page/service/requests/schema.ts';
import type { ChatAttachment } from './records.ts';

interface Draft {
  /** What stands in the composer, whichever panel shows it. */
  draft: string;
  attachments: ChatAttachment[];
  setDraft: (draft: string) => void;
  setAttachments: (attachments: ChatAttachment[]) => void;
  clearDraft: () => void;
}

type Begun = Pick<Draft, 'draft' | 'attachments'>;
const EMPTY: Begun = { draft: '', attachments: [] };

export const DraftStore = create<Draft>()((set) => ({
  ...EMPTY,
  setDraft: (draft) => set({ draft }),
  setAttachments: (attachments) => set({ attachments }),
  clearDraft: () => set(EMPTY),
}));

/** What was begun in the other conversations, by their id: one client's text and files never go to the next one's. */
const aside = new Map<string, Begun>();
/** The conversation that begins with the next question has no id yet. */
const keyOf = (conversation: string | null): string => conversation ?? '';

const joined = (one: Begun | undefined, other: Begun): Begun => ({
  draft: [one?.draft, other.draft].filter(Boolean).join('\n'),
  attachments: [...(one?.attachments ?? []), ...other.attachments],
});

/** The composer shows what was begun in the conversation that is opened. What stood there waits in its own, or comes along. */
export function changeDraft(from: string | null, to: string | null, comesAlong = false): void {
  if (from === to) return;
  const { draft, attachments } = DraftStore.getState();
  const here = { draft, attachments };
  const begun = aside.get(keyOf(to));
  aside.delete(keyOf(to));
  if (!comesAlong && (draft || attachments.length > 0)) aside.set(keyOf(from), here);
  DraftStore.setState(joined(begun, comesAlong ? here : EMPTY));
  saveAside();
}

export function dropDraft(conversation: string): void {
  if (aside.delete(conversation)) saveAside();
}

/** In the local database, by account: there again after the next start, and for nobody else. */
const STORED_AS = 'chat_draft';
const ASIDE_STORED_AS = 'chat_drafts_aside';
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

function saveAside(): void {
  const texts = [...aside].flatMap(([id, { draft }]) => (draft ? [[id, draft]] : []));
  const json = JSON.stringify(Object.fromEntries(texts));
  void askBackEnd(({ lists }) => lists.write(ASIDE_STORED_AS, json, owner));
}

async function restoreAside(account: string): Promise<void> {
  const json = await askBackEnd(({ lists }) => lists.read(ASIDE_STORED_AS, account));
  const texts = parseJson(json ?? '');
  if (!isRecord(texts) || owner !== account) return;
  for (const [id, draft] of Object.entries(texts))
    if (typeof draft === 'string')
      aside.set(id, joined({ draft, attachments: [] }, aside.get(id) ?? EMPTY));
}

async function restore(): Promise<void> {
  const account = currentAccount();
  [owner, stored] = [account, ''];
  if (account === undefined) return;
  void restoreAside(account);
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
  aside.clear();
  DraftStore.setState(EMPTY);
  void restore();
});
for (const leaving of ['beforeunload', 'pagehide']) globalThis.addEventListener(leaving, save);
void restore();
