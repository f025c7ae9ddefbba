/*
 * Turns conversations into documents and tasks. A digest is composed from the channel's messages
 * and open tasks, starts as a draft and reaches the client's page once its status is published and
 * its readers include the client. Its checkbox lines are also the source for new tasks, so the
 * text written by digestText and the pattern in the from-digest route must keep the same form.
 */
import { hoursAgo, newId } from '#local-service/core/records.ts';
import { HttpError, routes, textOf } from '#local-service/http/routes.ts';
import { channelOf, findIn } from './channels.ts';
import { newTask, readersIn, required, type Channel, type Readers } from './records.ts';

const DIGEST_NAMES = new Map(
  Object.entries({
    summary: '对话摘要',
    meeting_notes: '会议纪要',
    action_items: '行动清单',
    client_report: '客户报告',
    internal_memo: '内部备忘',
    handover: '交接文档',
  }),
);

/** Private messages are quoted only in what stays within the team. */
function digestText({ messages, tasks }: Channel, readers: Readers): string {
  // Restricted messages enter only when the reader list is empty. A list with even one id gets
  // just the public ones, since that reader may not be among those a note was meant for.
  const said = messages
    .filter(
      ({ sender_type, visible_to }) =>
        sender_type !== 'system' && (visible_to === 'all' || readers.length === 0),
    )
    .map(({ sender_name, content }) => `- ${sender_name}：${content}`);
  const open = tasks
    .filter(({ status }) => status === 'todo' || status === 'in_progress')
    .map(({ title }) => `- [ ] ${title}`);
  // Quotes the last 20 messages at most, but every open task. The closing checkbox is always
  // there, so even an empty channel yields one action item.
  return [
    '演示文档：以下内容按原文摘录，未经 AI 整理。',
    '',
    '## 沟通记录',
    ...said.slice(-20),
    '',
    '## 待办事项',
    ...open,
    '- [ ] 向客户确认以上内容',
  ].join('\n');
}

/** What comes of a conversation: documents and tasks. */
export const workRoutes = routes({
  'GET /api/v1/client-portal/channels/{id}/digests': (request) => channelOf(request).digests,
  'POST /api/v1/client-portal/channels/{id}/digests': (request) => {
    const channel = channelOf(request);
    const digest_type = textOf(request.body.digest_type);
    // An unknown type has no name here and is refused.
    const name = DIGEST_NAMES.get(digest_type);
    if (!name) throw new HttpError(422, '文档类型无效');
    const visible_to = readersIn(request.body.visible_to);
    // New digests go to the front, which is why the first element is returned below. The text is
    // fixed at this moment and doesn't follow later messages.
    channel.digests.unshift({
      digest_id: newId('digest'),
      digest_type,
      title: `${channel.client_name}${name}`,
      status: 'draft',
      content_md: digestText(channel, visible_to),
      created_at: hoursAgo(0),
      visible_to,
    });
    return channel.digests[0];
  },
  'PUT /api/v1/client-portal/digests/{id}': (request) => {
    const { item } = findIn(
      request,
      ({ digests }) => digests.find(({ digest_id }) => digest_id === request.path.id),
      '文档不存在',
    );
    // Changes the stored digest itself, as findIn returns the object from the channel's list.
    item.status = required(request.body.status, '状态');
  },

  'GET /api/v1/client-portal/channels/{id}/tasks': (request) => channelOf(request).tasks,
  'POST /api/v1/client-portal/channels/{id}/tasks': (request) => {
    const { title, priority, assignee_id, assignee_name } = request.body;
    // Starts from newTask's defaults for id, status and due date; a blank priority becomes medium.
    const task = {
      ...newTask(required(title, '任务标题')),
      priority: textOf(priority) || 'medium',
      assignee_id: textOf(assignee_id),
      assignee_name: textOf(assignee_name),
    };
    channelOf(request).tasks.push(task);
    return task;
  },
  'PUT /api/v1/client-portal/tasks/{id}': (request) => {
    const { item } = findIn(
      request,
      ({ tasks }) => tasks.find(({ task_id }) => task_id === request.path.id),
      '任务不存在',
    );
    item.status = required(request.body.status, '状态');
  },
  'POST /api/v1/client-portal/channels/{id}/tasks/from-digest': (request) => {
    const { digests, tasks } = channelOf(request);
    const digest = digests.find(({ digest_id }) => digest_id === request.body.digest_id);
    if (!digest) throw new HttpError(404, '文档不存在');
    // Takes the text after each "- [ ] " at the start of a line; without any, match gives null and
    // the list is empty. Titles the channel already has are skipped whatever their status, so
    // repeating the call adds nothing for them.
    const titles = (digest.content_md.match(/(?<=^- \[ \] ).+/gm) ?? []).filter(
      (title) => !tasks.some((task) => task.title === title),
    );
    // map also passes the index, which newTask ignores; a second parameter there would receive it.
    tasks.push(...titles.map(newTask));
    return { created_count: titles.length };
  },
});
