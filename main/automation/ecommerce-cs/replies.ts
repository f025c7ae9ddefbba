import { randomInt } from 'node:crypto';
import { accountOf } from '#bridge/rules/account.ts';
import type {
  CopilotReply,
  ReplyDraft,
  ReplyOutcome,
  ReplyStats,
} from '#bridge/automation/ecommerce-cs.ts';
import { platform } from '../../platform/index.ts';
import { onSignIn } from '../../storage/session/account.ts';
import { readSession } from '../../storage/session/session.ts';
import { checkedText, isRecord } from '../../support/values/checked.ts';
import { mainPage } from '../../support/page-link.ts';

const OPEN = ['pending', 'copied'];
const FINAL = ['sent', 'skipped', 'escalated'];
const KEPT_AFTER_FINAL_MS = 60_000;

/** In the order of their creation, and in memory only. */
const queue = new Map<string, CopilotReply>();

/** The queue names customers, so it ends with its user. Who signs in again finds it. */
let user = accountOf(readSession()['auth_user']);
onSignIn((account) => {
  if (account !== user) queue.clear();
  user = account;
});

const textOr = (value: unknown, fallback: string): string =>
  typeof value === 'string' ? value : fallback;

/** The fields come from an agent's answer: one of the wrong type counts as not given. */
const withDefaults = (draft: Partial<Record<keyof ReplyDraft, unknown>>): ReplyDraft => ({
  ...draft,
  customerName: textOr(draft.customerName, '客户'),
  customerQuery: textOr(draft.customerQuery, ''),
  aiReply: textOr(draft.aiReply, ''),
  confidence: typeof draft.confidence === 'number' ? draft.confidence : 0.8,
  sourceApp: textOr(draft.sourceApp, 'unknown'),
});

const randomSuffix = (): string =>
  randomInt(36 ** 6)
    .toString(36)
    .padStart(6, '0');

export function addCopilotReply(draft: unknown): CopilotReply {
  const now = new Date();
  const reply: CopilotReply = {
    ...withDefaults(isRecord(draft) ? draft : {}),
    id: `cr_${now.getTime()}_${randomSuffix()}`,
    status: 'pending',
    createdAt: now.toISOString(),
  };
  queue.set(reply.id, reply);
  mainPage.send('ecommerceCs:newReply', reply);
  return reply;
}

function queued(id: string): CopilotReply {
  const reply = queue.get(id);
  if (!reply) throw new Error('回复不存在');
  return reply;
}

export async function copyReplyToClipboard(id: string): Promise<ReplyOutcome> {
  const reply = queued(id);
  await platform.clipboard.writeText(reply.aiReply);
  reply.status = 'copied';
  reply.copiedAt = new Date().toISOString();
  if (platform.notices.supported) {
    platform.notices.show({
      title: `AI 回复已复制 — ${reply.customerName}`,
      body: '切换到客服工具窗口，Ctrl+V 粘贴发送',
    });
  }
  mainPage.send('ecommerceCs:replyUpdated', reply);
  return { success: true };
}

export function updateReplyStatus(id: string, status: unknown): ReplyOutcome {
  const reply = queued(id);
  reply.status = checkedText(status, '状态');
  mainPage.send('ecommerceCs:replyUpdated', reply);
  if (FINAL.includes(reply.status)) {
    setTimeout(() => {
      // The user may have taken it up again meanwhile.
      if (FINAL.includes(reply.status)) queue.delete(id);
    }, KEPT_AFTER_FINAL_MS).unref();
  }
  return { success: true };
}

export const getPendingReplies = (): CopilotReply[] =>
  [...queue.values()]
    .filter(({ status }) => OPEN.includes(status))
    .toSorted((a, b) => Date.parse(a.createdAt) - Date.parse(b.createdAt));

export function getReplyStats(): ReplyStats {
  const stats = { pending: 0, copied: 0, sent: 0, skipped: 0, escalated: 0 };
  for (const { status } of queue.values()) {
    if (Object.hasOwn(stats, status)) stats[status as keyof ReplyStats] += 1;
  }
  return stats;
}
