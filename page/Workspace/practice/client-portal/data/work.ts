import { useIsMutating } from '@tanstack/react-query';
import { queryClient } from '#page/service/queries/query.ts';

type Work = 'send' | 'upload' | 'draft' | 'review' | 'digest';

/** The `mutationKey` of what keeps a channel busy. */
export const workKey = (channel: string, work?: Work) => [
  'client-portal',
  channel,
  ...(work ? [work] : []),
];

/** Whether such work, or any, is under way: also when the user has been elsewhere since it began. */
export const useWorking = (channel: string, work?: Work): boolean =>
  useIsMutating({ mutationKey: workKey(channel, work) }, queryClient) > 0;

/** The same at this very moment, for a second press that comes before the screen is drawn again. */
export const isWorking = (channel: string): boolean =>
  queryClient.isMutating({ mutationKey: workKey(channel) }) > 0;
