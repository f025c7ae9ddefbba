import { create } from 'zustand';
import { onUserChange } from '#page/session/fresh-start.ts';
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

interface ChannelInput {
  inputText: string;
  /** The service did not take it. So the channel is marked until it is sent or deleted. */
  unsent: boolean;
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
const useClientInputStore = create(() => ({ inputs: new Map<string, ChannelInput>() }));

export const useChannelInput = <Key extends keyof ChannelInput>(channel: string, key: Key) =>
  useClientInputStore(({ inputs }) => (inputs.get(channel) ?? NO_INPUT)[key]);

type InputChange = Partial<ChannelInput> | ((input: ChannelInput) => Partial<ChannelInput>);

export function setChannelInput(channel: string, change: InputChange): void {
  const { inputs } = useClientInputStore.getState();
  const input = inputs.get(channel);
  // An answer that comes after another user has signed in.
  if (!input) return;
  const changed = { ...input, ...(typeof change === 'function' ? change(input) : change) };
  changed.unsent &&= changed.inputText.trim() !== '';
  useClientInputStore.setState({ inputs: new Map(inputs).set(channel, changed) });
}

/** Opens a channel; the empty text closes the open one. */
export function selectChannel(channel: string): void {
  const { inputs } = useClientInputStore.getState();
  if (channel && !inputs.has(channel))
    useClientInputStore.setState({ inputs: new Map(inputs).set(channel, NO_INPUT) });
  setSession({ activeChannel: channel || null });
}

onUserChange(() => {
  setSession(useClientSessionStore.getInitialState());
  useClientInputStore.setState({ inputs: new Map() });
});
