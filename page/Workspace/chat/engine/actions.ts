import { addToast } from '#page/ui/overlays/toasts/toasts.ts';
import type { LocalAction } from '../stores/records.ts';

/** Runs the safe ones among the actions that an answer proposes. Most answers have none, so the code comes with the first. */
export function startProposedActions(actions: LocalAction[] | undefined, messageId: string): void {
  if (!actions || !globalThis.zideverBridge) return;
  import('../actions/run/runs.ts')
    .then(({ autoExecuteSafeActions }) => autoExecuteSafeActions(actions, messageId))
    .catch(() => addToast('本地操作未能自动执行', 'error'));
}
