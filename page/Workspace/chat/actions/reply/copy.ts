import type { CopilotReply } from '#bridge/automation/ecommerce-cs.ts';
import { askBackEnd } from '#page/service/bridge.ts';
import { succeeded } from '../kinds/define/call.ts';

/** Throws when the text didn't reach the clipboard. */
export async function copyReply({ id, aiReply }: CopilotReply, text: string): Promise<void> {
  const bridge = globalThis.zideverBridge;
  if (!bridge) {
    await navigator.clipboard.writeText(text);
    return;
  }
  // The queue would copy its draft, not what the user has made of it.
  const queued = text === aiReply && (await askBackEnd(() => bridge.ecommerceCs.copyReply(id)));
  if (!queued || !queued.success) await succeeded(bridge.copilot.clipboard.write(text));
}
