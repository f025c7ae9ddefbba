/*
 * Creates conversations with clients, manages their members and serves the page behind an
 * invitation link. The firm's routes find channels through the signed-in account, while the public
 * ones find them by the invite code alone. Both sides work on the same channel records, so a
 * message sent from the client's page counts as unread for the firm until its messages are
 * fetched.
 */
import {
  HttpError,
  publicRoutes,
  Reply,
  routes,
  textOf,
  type PublicRequest,
} from '#local-service/http/routes.ts';
import { html, page } from '#local-service/web/html.ts';
import { allChannels, channelOf, channels, invitedChannel } from './channels.ts';
import {
  addMessage,
  clientMayRead,
  clientOf,
  newChannel,
  required,
  type Channel,
} from './records.ts';

/**
 * Gives undefined for a channel without messages. Private notes can appear here, because the
 * preview goes to the firm's routes only.
 */
function previewOf({ messages }: Channel) {
  const last = messages.at(-1);
  return last && { sender_name: last.sender_name, content: last.content };
}

/**
 * The link uses the host the request came to, so it fits whatever address and port the caller
 * used.
 */
function inviteOf({ req }: PublicRequest, channel: Channel) {
  const { invite_code, client_name, channel_id, solution_id, agent_id, created_at, expires_at } =
    channel;
  return {
    invite_code,
    client_name,
    channel_id,
    solution_id,
    agent_id,
    created_at,
    expires_at,
    note: '',
    link: `http://${req.headers.host}/portal/${invite_code}`,
    is_active: Date.parse(expires_at) > Date.now(),
    member_count: channel.members.length,
    my_role: 'owner',
    last_message: previewOf(channel),
  };
}

/**
 * Counts only the client's messages past the read mark. With 8 messages, read at 6 and both later
 * ones from the client, the result is 2; notices and the firm's own messages don't count.
 */
const unreadIn = ({ messages, read }: Channel) =>
  messages.slice(read).filter(({ sender_type }) => sender_type === 'client').length;

const firmRoutes = routes({
  'GET /api/v1/client-portal/invites': (request) =>
    allChannels(request).map((channel) => inviteOf(request, channel)),
  'POST /api/v1/client-portal/invites': (request) => {
    const { client_name, solution_id, agent_id, expires_hours } = request.body;
    // A missing, zero or non-numeric expires_hours becomes 72 hours. A blank client name is
    // refused before anything is added.
    const channel = channels(request).add({
      ...newChannel(
        request.account,
        required(client_name, '客户名称'),
        Number(expires_hours) || 72,
      ),
      solution_id: textOf(solution_id) || 'general',
      agent_id: textOf(agent_id) || 'cs',
    });
    addMessage(channel, {
      sender_type: 'system',
      sender_name: '系统',
      content: '对话已创建，请将邀请链接发给客户',
    });
    return inviteOf(request, channel);
  },
  'GET /api/v1/client-portal/channels/unread': (request) => {
    const byChannel = (value: (channel: Channel) => unknown) =>
      Object.fromEntries(
        allChannels(request).map((channel) => [channel.channel_id, value(channel)]),
      );
    return { unread: byChannel(unreadIn), previews: byChannel(previewOf) };
  },
  'GET /api/v1/client-portal/channels/{id}/members': (request) => channelOf(request).members,
  'POST /api/v1/client-portal/channels/{id}/members': (request) => {
    const { members } = channelOf(request);
    const { body } = request;
    const user_id = required(body.user_id, '用户 ID ');
    // User ids are unique within a channel, since removal looks members up by id.
    if (members.some((member) => member.user_id === user_id))
      throw new HttpError(409, '该用户已在对话中');
    // Any other role, including owner and client, becomes member, so this route can't add a second
    // owner or client.
    const role = ['admin', 'viewer'].find((known) => known === body.role) ?? 'member';
    members.push({
      user_id,
      display_name: required(body.display_name, '显示名称'),
      title: textOf(body.title),
      role,
      is_online: false,
    });
  },
  'DELETE /api/v1/client-portal/channels/{id}/members/{user}': (request) => {
    const { members } = channelOf(request);
    const member = members.find(({ user_id }) => user_id === request.path.user);
    if (!member) throw new HttpError(404, '成员不存在');
    // The owner stays for good, and so does the client, whose id decides which restricted messages
    // the page shows.
    if (member.role === 'owner' || member.role === 'client')
      throw new HttpError(409, '不能移除创建者或客户');
    members.splice(members.indexOf(member), 1);
  },
});

/** What the invitation link opens: the conversation as the client sees it. */
const clientRoutes = publicRoutes({
  'GET /portal/{code}': ({ service, path }) => {
    // An unknown or expired code ends in a 404 here, before anything is drawn.
    const channel = invitedChannel(service, path.code);
    const messages = channel.messages.filter((message) => clientMayRead(channel, message));
    // A digest needs both: published status and a reader setting that includes the client. A
    // published internal memo stays hidden.
    const digests = channel.digests.filter(
      (digest) => digest.status === 'published' && clientMayRead(channel, digest),
    );
    return page(
      channel.client_name,
      html`<h2 class="wide">${channel.client_name}</h2>
        ${messages.map(({ sender_name, content, file_id }) => html`<p>${sender_name}：${file_id ? html`<a href="/api/v1/client-portal/files/${file_id}">${content}</a>` : content}</p>`)}
        ${digests.map(
          ({ title, content_md }) =>
            html`<h2>${title}</h2>
              <p style="white-space: pre-wrap">${content_md}</p>`,
        )}
        <h2>回复</h2>
        <form method="post">
          <input name="content" aria-label="消息" required /><button class="primary">发送</button>
        </form>`,
    );
  },
  'POST /portal/{code}': ({ service, path, body }) => {
    const channel = invitedChannel(service, path.code);
    const content = required(body.content, '消息');
    // A new channel has only its owner, so the first answer through the link makes the client a
    // member. This must come before addMessage, which takes the name from that member.
    if (!clientOf(channel))
      channel.members.push({
        user_id: `client-${channel.channel_id}`,
        display_name: channel.client_name,
        title: '',
        role: 'client',
        is_online: true,
      });
    // Uses addMessage and not post: post is for the firm and could set the demonstration client's
    // automatic answer going.
    addMessage(channel, {
      sender_type: 'client',
      sender_name: clientOf(channel)!.display_name,
      content,
    });
    // Status 303 makes the browser load the page with GET, so reloading it doesn't send the
    // message again.
    return new Reply(303, '', { Location: `/portal/${channel.invite_code}` });
  },
});

export const inviteRoutes = [...firmRoutes, ...clientRoutes];
