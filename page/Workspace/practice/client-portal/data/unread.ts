/*
 * Polls the unread counts every five seconds and raises a system notice for a channel whose count
 * has risen. Each answer is compared with the counts in the session store and then replaces them.
 */
import { queryOptions } from '#page/service/queries/query.ts';
import { firstCharacters, lookUp } from '#page/ui/format/index.ts';
import { fetchUnread } from './api.ts';
import type { ChannelUnread } from './records.ts';
import { setSession, useClientSessionStore } from './stores.ts';

/**
 * Without the global, both asking and announcing stop here instead of throwing.
 */
const permission = () => (typeof Notification === 'undefined' ? 'denied' : Notification.permission);

export function askToNotify(): void {
  if (permission() === 'default') void Notification.requestPermission();
}

const notify = (body: string) => new Notification('Kiv 新消息', { body, silent: false });

function announce({ unread, previews }: ChannelUnread): void {
  if (permission() !== 'granted') return;
  const before = useClientSessionStore.getState().unreadCounts;
  for (const [channel, count] of Object.entries(unread)) {
    const preview = lookUp(previews, channel);
    // From 2 to 3 there is a notice, from 3 to 3 or to 0 there is none. An unknown channel starts
    // from 0.
    if (preview && count > (lookUp(before, channel) ?? 0))
      notify(`${preview.sender_name}: ${firstCharacters(preview.content, 60)}`);
  }
}

export const unreadQuery = queryOptions({
  queryKey: ['client-portal', 'unread'],
  queryFn: async ({ signal }) => {
    const answer = await fetchUnread(signal);
    // Has to run before the new counts are stored, or they would be compared with themselves.
    announce(answer);
    setSession({ unreadCounts: answer.unread });
    return answer;
  },
  refetchInterval: 5000,
  // Notices matter most while the window is hidden.
  refetchIntervalInBackground: true,
});
