import { create } from 'zustand';
import { onUserChange } from '#page/session/fresh-start.ts';
import { outliveReload } from '#page/session/outlive-reload.ts';
import { nameUnsent } from '#page/session/unsent.ts';
import { lookUp, shorten } from '#page/ui/format/index.ts';
import type { ListedFile } from '../../../shared/uploads/UploadList.tsx';
import type { NewMember } from './api.ts';
import type { ClientAiDraft, SendTarget } from './records.ts';

export type ChannelTab = 'chat' | 'docs' | 'tasks' | 'stats';

/** Where the user is in the portal. It outlives the tab and a change of solution. */
export const useClientSessionStore = create(() => ({
  activeChannel: null as string | null,
  activeTab: 'chat' as ChannelTab,
  /** Of the last poll: a notice is shown for what has risen since. */
  unreadCounts: {} as Record<string, number>,
  showOverview: false,
  showCreate: false,
  newClientName: '',
  showMembers: false,
  showSearch: false,
  showAIMenu: false,
  showQuickReplies: false,
  qrCategory: '',
  showCreateQR: false,
  newQRTitle: '',
  newQRContent: '',
  newQRCat: 'general',
}));

export const setSession = useClientSessionStore.setState;

/** A file on its way to a channel, or refused. */
export interface SentFile extends ListedFile {
  target: SendTarget;
}

interface ChannelInput {
  inputText: string;
  /** The service did not take it. So the channel is marked until it is sent or deleted. */
  unsent: boolean;
  /** Until they stand in the conversation. */
  files: SentFile[];
  sendTarget: SendTarget;
  /** How much the user has sent: each time the conversation goes to its end. */
  sentCount: number;
  searchQuery: string;
  draft: ClientAiDraft | null;
  editedDraft: string;
  editingDraft: boolean;
  showAddMember: boolean;
  newMember: NewMember;
}

export const NO_INPUT: ChannelInput = {
  inputText: '',
  unsent: false,
  files: [],
  sendTarget: 'all',
  sentCount: 0,
  searchQuery: '',
  draft: null,
  editedDraft: '',
  editingDraft: false,
  showAddMember: false,
  newMember: { user_id: '', display_name: '', title: '', role: 'member' },
};

/**
 * What is typed and not yet sent, by channel. Words for one client never stand in the composer of
 * another, and a private note keeps its readers while the user is away.
 */
const useClientInputStore = create(() => ({ inputs: {} as Record<string, ChannelInput> }));

export const useChannelInput = <Key extends keyof ChannelInput>(channel: string, key: Key) =>
  useClientInputStore(({ inputs }) => (lookUp(inputs, channel) ?? NO_INPUT)[key]);

type InputChange = Partial<ChannelInput> | ((input: ChannelInput) => Partial<ChannelInput>);

export function setChannelInput(channel: string, change: InputChange): void {
  const { inputs } = useClientInputStore.getState();
  const input = lookUp(inputs, channel);
  // An answer that comes after another user has signed in.
  if (!input) return;
  const changed = { ...input, ...(typeof change === 'function' ? change(input) : change) };
  changed.unsent &&= changed.inputText.trim() !== '';
  useClientInputStore.setState({ inputs: { ...inputs, [channel]: changed } });
}

/** Opens a channel; the empty text closes the open one. */
export function selectChannel(channel: string): void {
  const { inputs } = useClientInputStore.getState();
  if (channel && !lookUp(inputs, channel))
    useClientInputStore.setState({ inputs: { ...inputs, [channel]: NO_INPUT } });
  setSession({ activeChannel: channel || null });
}

onUserChange(() => {
  setSession(useClientSessionStore.getInitialState());
  useClientInputStore.setState({ inputs: {} });
});
outliveReload('client-session', useClientSessionStore, (session) => session);
outliveReload('client-inputs', useClientInputStore, ({ inputs }) => ({
  inputs: Object.fromEntries(
    Object.entries(inputs).map(([channel, input]) => [channel, { ...input, files: [] }]),
  ),
}));
nameUnsent(() =>
  Object.values(useClientInputStore.getState().inputs)
    .flatMap(({ inputText, draft, editingDraft, editedDraft }) => [
      inputText.trim(),
      // A published draft leaves its text behind.
      draft && editingDraft ? editedDraft.trim() : '',
    ])
    .flatMap((text) => (text ? [`未发出的客户消息「${shorten(text, 20)}」`] : [])),
);
