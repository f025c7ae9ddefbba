import { accountRecords, type Owner } from '#local-service/core/records.ts';
import type { Service } from '#local-service/core/service.ts';
import { HttpError, type ApiRequest } from '#local-service/http/routes.ts';
import { exampleChannels } from './examples.ts';
import { addMessage, clientMayRead, clientOf, type Channel } from './records.ts';

const NAME = 'portal-channels';
const WRITES_BACK_AFTER_MS = 4000;

export const channels = accountRecords<Channel>(NAME, {
  key: 'channel_id',
  missing: '对话不存在',
  seed: exampleChannels,
});

/** The client's answer is added when somebody looks after its time: no timer has to be stopped. */
function upToDate(channel: Channel): Channel {
  const at = channel.writesBack?.at;
  if (at !== undefined && at <= Date.now()) {
    channel.writesBack = {};
    addMessage(channel, {
      sender_type: 'client',
      sender_name: clientOf(channel)!.display_name,
      content: '收到，谢谢！我确认后再回复您。（演示客户的自动回复）',
      created_at: new Date(at).toISOString(),
    });
  }
  return channel;
}

export const allChannels = (owner: Owner) => channels(owner).all.map(upToDate);

export const channelOf = (request: ApiRequest<'id'>) =>
  upToDate(channels(request).get(request.path.id));

/** A digest, task or draft with its channel, for addresses that name no channel. */
export function findIn<Item>(
  owner: Owner,
  find: (channel: Channel) => Item | undefined,
  missing: string,
) {
  for (const channel of allChannels(owner)) {
    const item = find(channel);
    if (item) return { channel, item };
  }
  throw new HttpError(404, missing);
}

/** Of whichever account: a client has only the code. */
export function invitedChannel(service: Service, code: string): Channel {
  const channel = Object.values(service.store.of<Channel[]>(NAME))
    .flat()
    .find(({ invite_code }) => invite_code === code);
  if (!channel || Date.parse(channel.expires_at) < Date.now())
    throw new HttpError(404, '邀请链接无效或已过期');
  return upToDate(channel);
}

/** A message of the firm. */
export function post(...[channel, message]: Parameters<typeof addMessage>) {
  const posted = addMessage(channel, message);
  if (channel.writesBack && clientMayRead(channel, posted))
    channel.writesBack.at ??= Date.now() + WRITES_BACK_AFTER_MS;
  return posted;
}
