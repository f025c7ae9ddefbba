import { Check, Copy, SkipForward } from 'lucide-react';
import type { CopilotReply, ReplyStatus } from '#bridge/automation/ecommerce-cs.ts';
import { useKept } from '#page/session/kept.ts';
import { askBackEnd } from '#page/service/bridge.ts';
import { Button } from '#page/ui/actions/Button.tsx';
import { IconButton } from '#page/ui/actions/IconButton.tsx';
import { Avatar } from '#page/ui/data/Avatar.tsx';
import { Badge } from '#page/ui/data/Badge.tsx';
import { TextArea } from '#page/ui/fields/TextArea.tsx';
import { formatPercent, lookUp, shorten } from '#page/ui/format/index.ts';
import { usePassing } from '#page/ui/states/use-passing.ts';
import { addToast } from '#page/ui/overlays/toasts/toasts.ts';
import { copyReply } from './copy.ts';

const CS_SOURCE_APP_LABELS = {
  qianniu: '千牛',
  wangwang: '旺旺',
  feige: '抖店飞鸽',
  pinduoduo_seller: '拼多多',
  xiaohongshu_seller: '小红书',
  jushuitan: '聚水潭',
  wangdiantong: '旺店通',
  guanyiyun: '管易云',
  // What a draft has that names no tool.
  unknown: '',
};
const ENDINGS = { sent: '✓ 已发送', escalated: '⚡ 已转人工', skipped: '→ 已跳过' };
const LONGEST_QUERY = 120;

function toneOf(confidence: number) {
  if (confidence >= 0.8) return 'good';
  return confidence >= 0.5 ? 'warn' : 'bad';
}

interface CopilotReplyCardProps {
  reply: CopilotReply;
  onStatus?: (id: string, status: ReplyStatus) => void;
  /** Without the buyer's message, and gone once it is dealt with. */
  compact?: boolean;
}

/** A drafted reply to a buyer. A person pastes and sends it: nothing is typed into the seller tool. */
export function CopilotReplyCard({ reply, onStatus, compact = false }: CopilotReplyCardProps) {
  const { id, status, customerName, customerQuery, aiReply, confidence, sourceApp } = reply;
  /** Only while editing. */
  const [edited, setEdited] = useKept<string | undefined>(`replies/${id}`, undefined);
  const [justCopied, showCopied] = usePassing<boolean>(2000);

  const ending = lookUp(ENDINGS, status);
  if (ending) {
    const look = status === 'sent' ? 'border-good/40 text-good' : 'border-line text-faint';
    return compact ? null : (
      <p role="status" className={`truncate rounded-panel border px-4 py-2 ${look}`}>
        {ending} · {customerName}
      </p>
    );
  }

  const copy = () =>
    void copyReply(reply, edited ?? aiReply).then(
      () => {
        showCopied(true);
        onStatus?.(id, 'copied');
      },
      () => addToast('复制失败，请重试', 'error'),
    );
  const report = (next: ReplyStatus) => () => {
    void askBackEnd((bridge) => bridge.ecommerceCs.updateStatus(id, next));
    onStatus?.(id, next);
  };
  const editing = edited !== undefined;
  // What is being edited is not what was copied.
  const copied = justCopied || (status === 'copied' && !editing);

  return (
    <article
      aria-label={`给${customerName}的回复`}
      className={`space-y-2 rounded-panel border bg-surface p-4 ${status === 'copied' ? 'border-info/40' : 'border-violet/40'}`}
    >
      <div className="flex items-center gap-2">
        <Avatar name={customerName} size="small" />
        <span className="truncate">{customerName}</span>
        <span className="mr-auto truncate text-caption text-muted">
          {lookUp(CS_SOURCE_APP_LABELS, sourceApp) ?? sourceApp}
        </span>
        <Badge tone={toneOf(confidence)}>{formatPercent(confidence)}</Badge>
      </div>
      {!compact && customerQuery && (
        <p className="wrap-anywhere text-muted">
          客户: {shorten(customerQuery, LONGEST_QUERY, { mark: '...' })}
        </p>
      )}
      {editing ? (
        <TextArea label="回复内容" labelHidden autoFocus value={edited} onChange={setEdited} />
      ) : (
        <p className="wrap-anywhere whitespace-pre-wrap">{aiReply}</p>
      )}
      <div className="flex flex-wrap items-center gap-2">
        <Button size="small" icon={copied ? Check : Copy} onClick={copy}>
          {copied ? <span className="text-good">已复制，去粘贴</span> : '复制回复'}
        </Button>
        {status === 'copied' && (
          <Button size="small" onClick={report('sent')}>
            已发送
          </Button>
        )}
        <Button size="small" look="quiet" onClick={() => setEdited(editing ? undefined : aiReply)}>
          {editing ? '取消' : '编辑'}
        </Button>
        <div className="ml-auto flex">
          <IconButton
            size="small"
            icon={SkipForward}
            label="跳过此回复"
            onClick={report('skipped')}
          />
          <Button size="small" look="quiet" title="转人工处理" onClick={report('escalated')}>
            转人工
          </Button>
        </div>
      </div>
    </article>
  );
}
