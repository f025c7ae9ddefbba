/*
 * Builds the demonstration data: three client conversations and a set of quick replies. Each
 * conversation is written as lines of age, speaker and text, which example turns into a channel
 * with members, messages and a read mark. Ages are counted back from the moment of seeding, so the
 * conversations look recent whenever an account is first filled.
 */
import type { Account } from '#local-service/core/account.ts';
import { hoursAgo } from '#local-service/core/records.ts';
import { addMessage, newChannel, newTask, type Channel } from './records.ts';

const COLLEAGUE = {
  user_id: 'demo-colleague',
  display_name: '林晓雯',
  title: '税务顾问',
  role: 'member',
  is_online: true,
};

/** Hours ago, who speaks, and what. A note is read by the colleague alone. */
type Line = [number, 'client' | 'owner' | 'note', string];

/**
 * Lines must run from oldest to newest: the first one dates the channel, and messages are stored
 * in the order given. The channel stays open for a year.
 */
function example(owner: Account, company: string, contact: string, lines: Line[]): Channel {
  const channel = newChannel(owner, `${company}（演示）`, 24 * 365);
  channel.members.push(
    { ...COLLEAGUE },
    {
      user_id: `demo-${contact}`,
      display_name: contact,
      title: '',
      role: 'client',
      is_online: false,
    },
  );
  // The channel opens an hour before its first line, so a conversation starting 74 hours ago was
  // created 75 hours ago.
  channel.created_at = hoursAgo(lines[0]![0] + 1);
  addMessage(channel, {
    sender_type: 'system',
    sender_name: '系统',
    content: `${contact} 已通过邀请链接加入对话`,
    created_at: channel.created_at,
  });
  for (const [hours, who, content] of lines) {
    addMessage(channel, {
      sender_type: who === 'client' ? 'client' : 'professional',
      sender_name: who === 'client' ? contact : owner.name,
      content,
      visible_to: who === 'note' ? [COLLEAGUE.user_id] : 'all',
      created_at: hoursAgo(hours),
    });
    // Whoever writes for the firm has seen everything before. With the joining notice and seven
    // lines, the last two from the client, read stops at 6 of 8 and two stay unread.
    if (who !== 'client') channel.read = channel.messages.length;
  }
  return channel;
}

export function exampleChannels(owner: Account): Channel[] {
  const food = example(owner, '青禾食品', '周敏', [
    [74, 'client', '您好，上个月有两张进项发票还没认证，会影响本期申报吗？'],
    [73.8, 'owner', '不影响按期申报。请把两张发票的扫描件发来，我们核对后安排勾选。'],
    [50, 'client', '好的，发票今天下午寄出。'],
    [49.5, 'owner', '收到后第一时间处理。'],
    [49, 'note', '晓雯，这家的服务费下季度到期，续约报价先不要向客户提。'],
    [2, 'client', '发票收到了吗？'],
    [1.9, 'client', '另外想了解一下，研发费用加计扣除需要准备哪些资料？'],
  ]);
  // An empty object marks this client as one who writes back, with no answer due yet.
  food.writesBack = {};
  const assignee = { assignee_id: COLLEAGUE.user_id, assignee_name: COLLEAGUE.display_name };
  // Negative hours lie ahead: the first task is due two days from now, cut to the date alone.
  food.tasks.push(
    {
      ...newTask('核对两张进项发票'),
      ...assignee,
      priority: 'high',
      due_date: hoursAgo(-48).slice(0, 10),
    },
    { ...newTask('整理研发费用资料清单'), status: 'in_progress' },
    { ...newTask('完成上期增值税申报'), ...assignee, status: 'done', priority: 'low' },
  );
  const outdoor = example(owner, '北辰户外', '许立', [
    [200, 'client', '仓库租赁合同下月到期，续签前想请你们看一下条款。'],
    [199.4, 'owner', '可以。请重点留意租金调整和提前解约两条，我们三个工作日内给出书面意见。'],
    [120, 'client', '意见已收到，房东同意修改，谢谢。'],
    [119.9, 'owner', '不客气，签署后请发一份给我们存档。'],
  ]);
  const home = example(owner, '简木家居', '何静', [
    [26, 'client', '新招了三名员工，试用期的社保应该从哪个月开始缴？'],
  ]);
  return [food, outdoor, home];
}

/**
 * Makes new objects on each call, so accounts don't share templates. The category also forms the
 * id and must therefore stay unique in this list.
 */
export const exampleReplies = () =>
  [
    ['greeting', '问候', '您好，很高兴为您服务。请问有什么可以帮您？', '/hi'],
    ['faq', '所需资料', '请提供营业执照、相关合同及最近三个月的银行流水，我们收到后尽快处理。', ''],
    ['pricing', '报价说明', '我们会根据业务量出具书面报价，经您确认后再开始服务。', ''],
    ['followup', '进度跟进', '您的事项正在办理，有进展我们会第一时间告知。', ''],
    ['closing', '结束语', '感谢您的信任，如有其他问题，欢迎随时联系。', '/bye'],
  ].map(([category = '', title = '', content = '', shortcut = '']) => ({
    reply_id: `reply-${category}`,
    category,
    title,
    content,
    shortcut,
  }));
