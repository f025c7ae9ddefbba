import type { NotificationClickAction, NotificationRequest } from '#bridge/records/scheduler.ts';
import { draftOf } from '../reply/draft.ts';
import { succeeded, WaitsForPress, type ActionCall } from './define/call.ts';
import type { Effect } from './define/effects.ts';
import { kind, type Given } from './define/kind.ts';
import { paramsOf, type Params } from './define/params.ts';
import { isWebAddress } from '../../links/app-link.ts';
import { place, quoted } from './define/quoted.ts';
import { textFrom } from '../results/content.ts';

/** What a click on a notice does. One that leads nowhere is no reason to lose the notice. */
export function clickOf(params: Params): NotificationClickAction | undefined {
  const given = params.record('onClick');
  if (!given) return undefined;
  const { text } = paramsOf(given);
  const [type, target] = [text('type'), text('target')];
  if (type === 'open_url')
    return target && isWebAddress(target) ? { type, target: new URL(target).href } : undefined;
  if (type === 'open_file' || type === 'navigate') return target ? { type, target } : undefined;
  return { type: 'focus_app' };
}

function clickEffects(click: NotificationClickAction | undefined): Effect[] {
  const { type, target: file = '' } = click ?? {};
  const object = `${place(file)}（点击通知时）`;
  if (type === 'open_url') return [{ kind: 'browse', object }];
  return type === 'open_file' ? [{ kind: 'open', object, file }] : [];
}

/** The words of a notice, on one line. */
export const noticeText = ({ title, body }: { title: string; body?: string }): string =>
  quoted([title, body].filter(Boolean).join('：'));

const parseNotice = ({ label, params: { text } }: Given) => ({
  title: text('title') ?? label,
  body: text('body') ?? '',
});

export const notify = kind({
  level: 0,
  icon: '🔔',
  name: '显示提醒',
  parse: parseNotice,
  effects: (notice) => [{ kind: 'notify', object: noticeText(notice) }],
  perform({ title, body }) {
    // oxlint-disable-next-line no-new -- making it shows it
    if (globalThis.Notification?.permission === 'granted') new Notification(title, { body });
    return { notified: true };
  },
  lines: () => ['已提醒'],
  card: undefined,
});

export const system_notify = kind({
  level: 1,
  icon: '🔔',
  name: '发送系统通知',
  parse: (given) => ({
    ...parseNotice(given),
    urgency: given.params.text('urgency') ?? 'normal',
    onClick: clickOf(given.params),
  }),
  effects: (notice) => [
    ...clickEffects(notice.onClick),
    { kind: 'notify', object: noticeText(notice) },
  ],
  // A notice that opens something is a trap for a hasty click.
  levelOf: ({ onClick }) => (clickEffects(onClick).length > 0 ? 2 : 1),
  /** The back end checks the urgency. */
  perform: (notice, { bridge }) =>
    succeeded(bridge.scheduler.notify(notice as NotificationRequest)),
  lines: () => ['已提醒'],
  card: undefined,
});

/** False when that would have replaced something of the user's without a press. */
async function copy({ bridge, byItself }: ActionCall, text: string): Promise<boolean> {
  const answer = await bridge.copilot.clipboard.write(text, byItself);
  if (!answer.success && !answer.taken) throw new Error(answer.error);
  return answer.success;
}

/** Without a text of its own, it is that of the step before. */
const copyEffect = (text: string | undefined, dependsOn: number | undefined): Effect => ({
  kind: 'copy',
  object: quoted(text ?? '') || (dependsOn === undefined ? '' : `步骤 ${dependsOn + 1} 的结果`),
});

export const clipboard_write = kind({
  level: 0,
  icon: '📋',
  name: '复制到剪贴板',
  parse: ({ params, dependsOn }) => ({ text: params.text('text'), dependsOn }),
  effects: ({ text, dependsOn }) => [copyEffect(text, dependsOn)],
  async perform({ text: given }, call) {
    const text = given ?? textFrom(call.input);
    if (!(await copy(call, text))) throw new WaitsForPress('剪贴板中有其他内容');
    return { copied: true, length: text.length };
  },
  lines: ({ length }) => [`已复制 ${length} 个字符`],
  card: undefined,
});

export const show_copilot_card = kind({
  level: 0,
  icon: '💬',
  name: '加入回复队列',
  parse: ({ params, dependsOn }) => ({
    draft: draftOf(params.all),
    text: params.text('text'),
    dependsOn,
  }),
  effects: ({ text, dependsOn }) => [
    { ...copyEffect(text, dependsOn), kind: 'queue' },
    { kind: 'copy', object: '' },
  ],
  async perform({ draft, text: given }, call) {
    const text = given ?? textFrom(call.input);
    const { id } = await call.bridge.ecommerceCs.addReply({ ...draft, aiReply: text });
    return { copilotCard: true, replyId: id, copied: await copy(call, text), text };
  },
  lines: undefined,
  // It has its own, whatever becomes of the action.
  card: undefined,
});
