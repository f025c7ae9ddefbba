import { create } from 'zustand';
import { onUserChange } from '#page/session/fresh-start.ts';
import { askBackEnd } from '#page/service/bridge.ts';
import { currentAccount } from '#page/service/sign-in/account.ts';
import { isRecord, parseJson } from '#page/service/requests/schema.ts';
import { useSolutionStore } from '#page/session/solution-store.ts';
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

/** The solution whose experts the files in the composer are for. Unknown until there is one. */
let filesFor = useSolutionStore.getState().solutionId;

export const DraftStore = create<Draft>()((set) => ({
  ...EMPTY,
  setDraft: (draft) => set({ draft }),
  setAttachments: (attachments) => {
    filesFor = useSolutionStore.getState().solutionId;
    set(({ missing }) => ({
      attachments,
      missing: missing.filter((name) => !attachments.some((file) => file.name === name)),
    }));
  },
  forgetMissing: () => set({ missing: [] }),
  clearDraft: () => set(EMPTY),
}));

/** What was begun in the other conversations, by their id: one client's text and files never go to the next one's. */
const aside = new Map<string, Begun>();
/** The conversation that begins with the next question has no id yet. */
const keyOf = (conversation: string | null): string => conversation ?? '';
/** Whose draft the composer shows. */
let opened = keyOf(null);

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
  opened = keyOf(to);
  const { draft, attachments, missing } = DraftStore.getState();
  const here = { draft, attachments, missing };
  const begun = aside.get(keyOf(to));
  aside.delete(keyOf(to));
  // After a start, another draft of the new conversation may wait there already.
  if (!comesAlong && (draft || hasFiles(here)))
    aside.set(keyOf(from), joined(aside.get(keyOf(from)), here));
  DraftStore.setState(joined(begun, comesAlong ? here : EMPTY));
  saveAside();
}

export function dropDraft(conversation: string): void {
  if (!aside.delete(conversation)) return;
  saveAside();
  void saveFiles();
}

/** Another solution's experts don't get them. What was typed stays. */
export function leaveFiles(): void {
  const { solutionId } = useSolutionStore.getState();
  if (filesFor && filesFor !== solutionId) DraftStore.setState({ attachments: [], missing: [] });
  filesFor = solutionId;
}

/** In the local database, by account: there again after the next start, and for nobody else. */
const STORED_AS = 'chat_draft';
const ASIDE_STORED_AS = 'chat_drafts_aside';
const FILES_STORED_AS = 'chat_draft_files';
/** Among the conversations' ids: the files that stand in the composer. */
const HERE = 'here';
const SOLUTION = 'solution';
const SAVE_MS = 500;

/** Whose draft it is, and what is stored of it, by the names above. */
let owner: string | undefined;
const stored = new Map<string, string>();
/** Until its files have been looked for, which takes its time on a network drive, the account's list of them stays. */
let hasLooked = false;
let timer: ReturnType<typeof setTimeout> | undefined;

function store(name: string, text: string): void {
  if (text === (stored.get(name) ?? '')) return;
  stored.set(name, text);
  void askBackEnd(({ lists }) => lists.write(name, text, owner));
}

async function readStored(name: string, account: string): Promise<string> {
  const text = (await askBackEnd(({ lists }) => lists.read(name, account))) ?? '';
  // Something newer may have been stored meanwhile.
  if (owner === account && !stored.has(name)) stored.set(name, text);
  return text;
}

function save(): void {
  clearTimeout(timer);
  store(STORED_AS, DraftStore.getState().draft);
}

function saveAside(): void {
  const texts = [...aside].flatMap(([id, { draft }]) => (draft ? [[id, draft]] : []));
  store(ASIDE_STORED_AS, JSON.stringify(Object.fromEntries(texts)));
}

async function saveFiles(): Promise<void> {
  const account = owner;
  const all = (): [string, Begun][] => [[HERE, DraftStore.getState()], ...aside];
  await noteFiles(all().flatMap(([, { attachments }]) => attachments));
  if (account === undefined || owner !== account || !hasLooked) return;
  const kept = all().flatMap(([id, files]) => (hasFiles(files) ? [[id, toKeep(files)]] : []));
  const from = kept.length > 0 ? [[SOLUTION, filesFor]] : [];
  store(FILES_STORED_AS, JSON.stringify(Object.fromEntries([...kept, ...from])));
}

/** By now, another conversation may be open than the new one that the program begins in. */
function bringBack(id: string, begun: Partial<Begun>): void {
  const back = { ...EMPTY, ...begun };
  const key = id === HERE ? keyOf(null) : id;
  if (id === (opened || HERE)) DraftStore.setState((here) => joined(back, here));
  else aside.set(key, joined(back, aside.get(key) ?? EMPTY));
}

async function restoreDraft(account: string): Promise<void> {
  const draft = await readStored(STORED_AS, account);
  if (draft && owner === account) bringBack(HERE, { draft });
}

async function restoreAside(account: string): Promise<void> {
  const texts = parseJson(await readStored(ASIDE_STORED_AS, account));
  if (!isRecord(texts) || owner !== account) return;
  for (const [id, draft] of Object.entries(texts))
    if (typeof draft === 'string') bringBack(id, { draft });
}

async function restoreFiles(account: string): Promise<void> {
  const listed = parseJson(await readStored(FILES_STORED_AS, account));
  const { [SOLUTION]: solution, ...kept } = isRecord(listed) ? listed : {};
  const found = await Promise.all(
    Object.entries(kept).map(
      async ([id, files]) => [id, await findFiles(keptFiles(files))] as const,
    ),
  );
  if (owner !== account) return;
  hasLooked = true;
  // The program may have ended while the user was choosing another solution.
  if (typeof solution === 'string') filesFor ??= solution;
  const areLeft = Boolean(solution) && solution !== filesFor;
  for (const [id, files] of found)
    if (!areLeft || (id !== HERE && id !== keyOf(null))) bringBack(id, files);
  void saveFiles();
}

async function restore(): Promise<void> {
  const account = currentAccount();
  owner = account;
  if (account === undefined) return;
  await Promise.all([restoreDraft, restoreAside, restoreFiles].map((one) => one(account)));
  if (owner !== account) return;
  // What was begun in a new conversation may have waited while another was looked at.
  const { draft, ...files } = DraftStore.getState();
  const begun = aside.get(keyOf(null));
  if (begun && opened === keyOf(null) && !draft && !hasFiles(files)) {
    aside.delete(keyOf(null));
    DraftStore.setState(begun);
  }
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
  [owner, opened, hasLooked] = [undefined, keyOf(null), false];
  // The solution is still the user's before: this one has yet to choose.
  filesFor = null;
  stored.clear();
  aside.clear();
  DraftStore.setState(EMPTY);
  void restore();
});
for (const leaving of ['beforeunload', 'pagehide']) globalThis.addEventListener(leaving, save);
void restore();
