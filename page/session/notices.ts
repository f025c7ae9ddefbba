import { create } from 'zustand';
import { askBackEnd } from '../service/bridge.ts';
import { makeLocalId } from '../service/local-id.ts';
import { flag, list, parseJson, record, text, type Infer } from '../service/requests/schema.ts';
import { oldestOfMostTold, ToastStore } from '../ui/overlays/toasts/toasts.ts';
import { currentAccount } from '../service/sign-in/account.ts';
import { onFreshStart } from './fresh-start.ts';

const notice = record({ id: text, title: text, body: text, created_at: text, is_read: flag });

/** What this computer has told the user: reminders, files that came into a watched folder. */
type DesktopNotice = Infer<typeof notice>;

/** In the local database, by account. */
const STORED_AS = 'notices';
const MOST_KEPT = 50;

/** Newest first. */
export const useDesktopNotices = create(() => ({ notices: [] as DesktopNotice[] }));

/** As long as nobody has signed in since the start, the back end knows whose reminders it goes on with. */
let account = currentAccount();
let loading = load();

async function load(): Promise<void> {
  const mine = account;
  const stored = await askBackEnd(({ lists }) => lists.read(STORED_AS, mine));
  if (mine === account) {
    useDesktopNotices.setState({ notices: list(notice)(parseJson(stored ?? '')) });
  }
}

onFreshStart((fresh) => {
  // Not only for the next user: a client's name stays on the screen of nobody who has signed out.
  if (fresh === 'user') {
    ToastStore.setState(({ toasts }) => ({ toasts: toasts.filter(({ onClose }) => !onClose) }));
  }
  if (currentAccount() === account) return;
  account = currentAccount();
  useDesktopNotices.setState({ notices: [] });
  loading = load();
});

function withinLimit(notices: DesktopNotice[]): DesktopNotice[] {
  if (notices.length <= MOST_KEPT) return notices;
  const surplus = oldestOfMostTold(notices.toReversed(), ({ title }) => title);
  return withinLimit(notices.filter((one) => one !== surplus));
}

async function change(changed: (notices: DesktopNotice[]) => DesktopNotice[]): Promise<void> {
  const mine = account;
  await loading;
  if (mine !== account) return;
  const notices = withinLimit(changed(useDesktopNotices.getState().notices));
  useDesktopNotices.setState({ notices });
  await askBackEnd(({ lists }) => lists.write(STORED_AS, JSON.stringify(notices), mine));
}

export const keepNotice = (title: string, body: string): Promise<void> =>
  change((notices) => [
    {
      id: makeLocalId('notice_'),
      title,
      body,
      created_at: new Date().toISOString(),
      is_read: false,
    },
    ...notices,
  ]);

const markRead = (isMeant: (notice: DesktopNotice) => boolean): Promise<void> =>
  change((notices) => notices.map((one) => (isMeant(one) ? { ...one, is_read: true } : one)));

export const markNoticesRead = (id?: string): Promise<void> =>
  markRead((one) => id === undefined || one.id === id);
/** By what it says, for it may have come several times. */
export const markNoticeRead = (title: string, body: string): Promise<void> =>
  markRead((one) => one.title === title && one.body === body);
