import type { NotificationRequest } from '#bridge/records/scheduler.ts';
import { draftOf } from '../reply/draft.ts';
import { succeeded, type ActionCall } from './call.ts';
import { textFrom } from './content.ts';

const textFor = ({ params, input }: ActionCall): string => params.text('text') ?? textFrom(input);

const noticeOf = ({ params, label }: ActionCall) => ({
  title: params.text('title') ?? label,
  body: params.text('body') ?? '',
});

export async function copyText(call: ActionCall) {
  const text = textFor(call);
  await succeeded(call.bridge.copilot.clipboard.write(text));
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
  await succeeded(bridge.copilot.clipboard.write(text));
  return { copilotCard: true, replyId: id, copied: true, text };
}
