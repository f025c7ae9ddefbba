import { create } from 'zustand';
import { onUserChange } from '#page/session/fresh-start.ts';
import { askBackEnd } from '#page/service/bridge.ts';
import { currentAccount } from '#page/service/sign-in/account.ts';
import { isRecord, parseJson } from '#page/service/requests/schema.ts';
import { findFiles, keptFiles, noteFiles, toKeep, type Files } from './kept-files.ts';
import type { ChatAttachment } from './records.ts';

interface Begun extends Files {
  /** What stands in the composer, whichever panel shows it. */
  draft: string;
}

interface Draft extends Begun {
  setDraft: (draft: string) => void;
  setAttachments: (attachments: ChatAttachment[]) => void;
  forgetMissing: () => void;
  clearDraft: () => void;
}

const EMPTY: Begun = { draft: '', attachments: [], missing: [] };

export const DraftStore = create<Draft>()((set) => ({
  ...EMPTY,
  setDraft: (draft) => set({ draft }),
  setAttachments: (attachments) =>
    set(({ missing }) => ({
      attachments,
      missing: missing.filter((name) => !attachments.some((file) => file.name === name)),
    })),
  forgetMissing: () => set({ missing: [] }),
  clearDraft: () => set(EMPTY),
}));

/** What was begun in the other conversations, by their id: one client's text and files never go to the next one's. */
const aside = new Map<string, Begun>();
/** The conversation that begins with the next question has no id yet. */
const keyOf = (conversation: string | null): string => conversation ?? '';

const joined = (one: Begun | undefined, other: Begun): Begun => ({
  draft: [one?.draft, other.draft].filter(Boolean).join('\n'),
  attachments: [...(one?.attachments ?? []), ...other.attachments],
  missing: [...(one?.missing ?? []), ...other.missing],
});

const hasFiles = ({ attachments, missing }: Files): boolean =>
  attachments.length + missing.length > 0;

/** The composer shows what was begun in the conversation that is opened. What stood there waits in its own, or comes along. */
export function changeDraft(from: string | null, to: string | null, comesAlong = false): void {
  if (from === to) return;
  const { draft, attachments, missing } = DraftStore.getState();
  const here = { draft, attachments, missing };
  const begun = aside.get(keyOf(to));
  aside.delete(keyOf(to));
  if (!comesAlong && (draft || hasFiles(here))) aside.set(keyOf(from), here);
  DraftStore.setState(joined(begun, comesAlong ? here : EMPTY));
  saveAside();
}

export function dropDraft(conversation: string): void {
  if (!aside.delete(conversation)) return;
  saveAside();
  void saveFiles();
}

/** In the local database, by account: there again after the next start, and for nobody else. */
const STORED_AS = 'chat_draft';
const ASIDE_STORED_AS = 'chat_drafts_aside';
const FILES_STORED_AS = 'chat_draft_files';
/** Among the conversations' ids: the files that stand in the composer. */
const HERE = 'here';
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

async function saveFiles(): Promise<void> {
  const account = owner;
  const all = (): [string, Begun][] => [[HERE, DraftStore.getState()], ...aside];
  await noteFiles(all().flatMap(([, { attachments }]) => attachments));
  if (account === undefined || owner !== account) return;
  const kept = all().flatMap(([id, files]) => (hasFiles(files) ? [[id, toKeep(files)]] : []));
  const json = JSON.stringify(Object.fromEntries(kept));
  void askBackEnd(({ lists }) => lists.write(FILES_STORED_AS, json, account));
}

async function restoreFiles(account: string): Promise<void> {
  const json = await askBackEnd(({ lists }) => lists.read(FILES_STORED_AS, account));
  const kept = parseJson(json ?? '');
  if (!isRecord(kept)) return;
  for (const [id, files] of Object.entries(kept)) {
    const begun = { draft: '', ...(await findFiles(keptFiles(files))) };
    if (owner !== account) return;
    if (id === HERE) DraftStore.setState((here) => joined(begun, here));
    else aside.set(id, joined(begun, aside.get(id) ?? EMPTY));
  }
  // Something may have been stored meanwhile, without these.
  void saveFiles();
}

async function restoreAside(account: string): Promise<void> {
  const json = await askBackEnd(({ lists }) => lists.read(ASIDE_STORED_AS, account));
  const texts = parseJson(json ?? '');
  if (!isRecord(texts) || owner !== account) return;
  for (const [id, draft] of Object.entries(texts))
    if (typeof draft === 'string')
      aside.set(id, joined({ ...EMPTY, draft }, aside.get(id) ?? EMPTY));
}

async function restoreDraft(account: string): Promise<void> {
  const text = await askBackEnd(({ lists }) => lists.read(STORED_AS, account));
  if (!text || owner !== account) return;
  // Somebody may have begun to type.
  const { draft, setDraft } = DraftStore.getState();
  stored = text;
  setDraft(draft ? `${text}\n${draft}` : text);
}

async function restore(): Promise<void> {
  const account = currentAccount();
  [owner, stored] = [account, ''];
  if (account === undefined) return;
  await Promise.all([restoreDraft, restoreAside, restoreFiles].map((one) => one(account)));
  // The program begins in a new conversation. What was begun in one may have waited while another was looked at.
  const { draft, ...files } = DraftStore.getState();
  const begun = aside.get(keyOf(null));
  if (owner !== account || !begun || draft || hasFiles(files)) return;
  aside.delete(keyOf(null));
  DraftStore.setState(begun);
  save();
  saveAside();
}

DraftStore.subscribe(({ draft, attachments, missing }, before) => {
  if (attachments !== before.attachments || missing !== before.missing) void saveFiles();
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
