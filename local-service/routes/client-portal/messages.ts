/*
 * Handles the firm's messages, file uploads and searches, and hands files out to the browser. Text
 * and files both go through post, so either can set off the demonstration client's answer. A
 * file's bytes are kept apart from its message, which carries just the id and name needed to build
 * a download link.
 */
import { randomUUID } from 'node:crypto';
import type { Service } from '#local-service/core/service.ts';
import { download } from '#local-service/files/download.ts';
import { HttpError, publicRoutes, routes, textOf } from '#local-service/http/routes.ts';
import { uploadIn } from '#local-service/http/upload.ts';
import { allChannels, channelOf, channels, post } from './channels.ts';
import { readersIn, required, type Channel } from './records.ts';

/** Files lie among the records, which are written whole. */
const FILE_LIMIT = 10 * 1024 * 1024;

const files = ({ store }: Service) => store.of<{ name: string; base64: string }>('portal-files');

/**
 * Ignores case and matches any part of the text. A file message is found by its name, which is its
 * content. A blank search is refused with 422.
 */
function search(within: Channel[], query: URLSearchParams) {
  const sought = required(query.get('q'), '搜索内容').toLowerCase();
  const results = within.flatMap(({ messages, client_name }) =>
    messages
      .filter(({ content }) => content.toLowerCase().includes(sought))
      .map((message) => ({ ...message, channel_name: client_name })),
  );
  return { results };
}

const firmRoutes = routes({
  'GET /api/v1/client-portal/channels/{id}/messages': (request) => {
    const channel = channelOf(request);
    // Fetching marks the whole channel as read, even when the limit returns only the latest part.
    channel.read = channel.messages.length;
    // A limit of 50 gives the last 50 messages; a missing, zero or non-numeric one gives 200.
    return { messages: channel.messages.slice(-(Number(request.query.get('limit')) || 200)) };
  },
  'POST /api/v1/client-portal/channels/{id}/messages': (request) =>
    post(channelOf(request), {
      sender_type: 'professional',
      sender_name: request.account.name,
      content: required(request.body.content, '消息'),
      visible_to: readersIn(request.body.visible_to),
    }),
  'POST /api/v1/client-portal/upload': async (request) => {
    const { name, bytes, form } = await uploadIn(request);
    const channel = channels(request).get(textOf(form.get('channel_id')));
    const readers = textOf(form.get('visible_to'));
    // The form carries text, so "a,b" becomes two ids. An empty field splits into one empty id,
    // which readersIn refuses.
    const visible_to = readersIn(readers === 'all' ? readers : readers.split(','));
    if (bytes.length > FILE_LIMIT) throw new HttpError(413, '演示服务只接收 10 MB 以内的文件');
    const file_id = randomUUID();
    // Stored only after channel, readers and size have passed, so a refused upload leaves no file
    // behind.
    files(request.service)[file_id] = { name, base64: bytes.toString('base64') };
    return post(channel, {
      sender_type: 'professional',
      sender_name: request.account.name,
      message_type: 'file',
      content: name,
      file_id,
      file_name: name,
      visible_to,
    });
  },
  'GET /api/v1/client-portal/channels/{id}/search': (request) =>
    search([channelOf(request)], request.query),
  'GET /api/v1/client-portal/search': (request) => search(allChannels(request), request.query),
});

/** Opened in the system's browser, which has no token: the id can't be guessed. */
const fileRoutes = publicRoutes({
  'GET /api/v1/client-portal/files/{id}': ({ service, path }) => {
    const file = files(service)[path.id];
    if (!file) throw new HttpError(404, '文件不存在');
    // Reverses the base64 encoding done at upload, giving back the same bytes.
    return download(file.name, Buffer.from(file.base64, 'base64'));
  },
});

export const messageRoutes = [...firmRoutes, ...fileRoutes];
