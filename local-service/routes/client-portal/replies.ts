/*
 * Keeps an account's quick replies and carries drafted answers from request to decision. Invoking
 * an advisor stores a draft on the channel, where it is not yet a message. Reviewing it finds the
 * draft again by id, posts it if accepted, and then takes it off the channel.
 */
import { accountRecords, newId } from '#local-service/core/records.ts';
import { HttpError, routes, textOf } from '#local-service/http/routes.ts';
import { channelOf, findIn, post } from './channels.ts';
import { exampleReplies } from './examples.ts';
import { readersIn, required } from './records.ts';

const templates = accountRecords('portal-quick-replies', {
  key: 'reply_id',
  missing: '模板不存在',
  seed: exampleReplies,
});

/**
 * A Map finds only the listed ids; a plain object would also answer to inherited names such as
 * constructor.
 */
const ADVISORS = new Map(
  Object.entries({
    finance: '财务顾问',
    legal: '法律顾问',
    hr: 'HR 顾问',
    cost: '造价顾问',
    sales: '销售顾问',
    cs: '客服顾问',
    invest: '投资顾问',
    pulmonary: '呼吸科顾问',
    education: '教育顾问',
    insurance_cs: '保险顾问',
  }),
);

/** Ready-made answers: templates, and drafts that wait for a person's review. */
export const replyRoutes = routes({
  'GET /api/v1/client-portal/quick-replies': (request) => {
    // A missing or empty category returns all templates.
    const wanted = request.query.get('category');
    return {
      items: templates(request).all.filter(({ category }) => !wanted || category === wanted),
    };
  },
  'POST /api/v1/client-portal/quick-replies': (request) =>
    templates(request).add({
      reply_id: newId('reply'),
      title: required(request.body.title, '标题'),
      content: required(request.body.content, '内容'),
      category: textOf(request.body.category) || 'general',
      shortcut: textOf(request.body.shortcut),
    }),
  'DELETE /api/v1/client-portal/quick-replies/{id}': (request) =>
    templates(request).remove(request.path.id),
  'POST /api/v1/client-portal/quick-replies/{id}/use': (request) =>
    templates(request).get(request.path.id),

  'POST /api/v1/client-portal/channels/{id}/ai/invoke': (request) => {
    const channel = channelOf(request);
    const agent_name = ADVISORS.get(textOf(request.body.agent_id));
    if (!agent_name) throw new HttpError(422, '没有这位顾问');
    // Only the client's own words are quoted: the question may be an internal one.
    const asked = channel.messages.findLast(({ sender_type }) => sender_type === 'client')?.content;
    // The answer is a fixed text around the client's latest message. If the client hasn't written
    // yet, the quoting phrase is left out.
    const draft = {
      draft_id: newId('draft'),
      agent_name,
      answer: `您好，${asked ? `关于您提到的「${asked}」，` : ''}我们已经开始核实，会在两个工作日内给您书面答复。\n如手头有相关合同或凭证，请一并发来。\n（演示草稿，不构成专业意见）`,
    };
    channel.drafts.push(draft);
    // The icon, confidence and sources go to the caller only and are not stored with the draft.
    return { ...draft, agent_icon: '🤖', confidence: 0.82, sources: ['本对话的最近消息'] };
  },
  'POST /api/v1/client-portal/ai/{id}/review': (request) => {
    const { action, edited_content, visible_to } = request.body;
    // The address names only the draft, so the account's channels are searched. A draft already
    // decided is gone and gives 404.
    const { channel, item: draft } = findIn(
      request,
      ({ drafts }) => drafts.find(({ draft_id }) => draft_id === request.path.id),
      '草稿不存在或已处理',
    );
    // Approve posts the stored answer as it is, edit posts the reviewer's text, and reject posts
    // nothing.
    if (action === 'approve' || action === 'edit') {
      post(channel, {
        sender_type: 'ai',
        sender_name: draft.agent_name,
        sender_title: `${request.account.name}已审核`,
        content: action === 'edit' ? required(edited_content, '消息') : draft.answer,
        visible_to: readersIn(visible_to),
      });
    } else if (action !== 'reject') throw new HttpError(422, '审核操作无效');
    // Removal comes last: if the action, text or readers are refused above, the draft stays and
    // can be reviewed again.
    channel.drafts.splice(channel.drafts.indexOf(draft), 1);
  },
});
