import type { NotificationRequest } from '#bridge/records/scheduler.ts';
import { draftOf } from '../reply/draft.ts';
import { succeeded, WaitsForPress, type ActionCall } from './call.ts';
import { textFrom } from './content.ts';

const textFor = ({ params, input }: ActionCall): string => params.text('text') ?? textFrom(input);

const noticeOf = ({ params, label }: ActionCall) => ({
  title: params.text('title') ?? label,
  body: params.text('body') ?? '',
});

/** False when that would have replaced something of the user's without a press. */
async function copy({ bridge, byItself }: ActionCall, text: string): Promise<boolean> {
  const answer = await bridge.copilot.clipboard.write(text, byItself);
  if (!answer.success && !answer.taken) throw new Error(answer.error);
  return answer.success;
}

export async function copyText(call: ActionCall) {
  const text = textFor(call);
  if (!(await copy(call, text))) throw new WaitsForPress('剪贴板中有其他内容');
  return { copied: true, length: text.length };
}

export function notifyInPage(call: ActionCall) {
  const { title, body } = noticeOf(call);
  // oxlint-disable-next-line no-new -- making it shows it
  if (globalThis.Notification?.permission === 'granted') new Notification(title, { body });
  return { notified: true };
}

/** The back end checks the urgency and where a click may lead. */
export const notifyBySystem = (call: ActionCall) =>
  succeeded(
    call.bridge.scheduler.notify({
      ...noticeOf(call),
      urgency: call.params.text('urgency') ?? 'normal',
      onClick: call.params.record('onClick'),
    } as NotificationRequest),
  );

export async function queueReply(call: ActionCall) {
  const { bridge, params } = call;
  const text = textFor(call);
  const { id } = await bridge.ecommerceCs.addReply({ ...draftOf(params.all), aiReply: text });
  return { copilotCard: true, replyId: id, copied: await copy(call, text), text };
}
