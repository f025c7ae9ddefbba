/*
 * Shows one approval request as a folding row, with risk, action, expert and time left in its head
 * and the details in its body. It holds no state: the parent says whether it is open and what time
 * it is. The decision form passed as children appears only when the status is exactly 'pending'.
 */
import { Clock } from 'lucide-react';
import type { ReactNode } from 'react';
import { getSolution } from '#page/solutions/catalogue.ts';
import { expertName } from '#page/solutions/lookups/agent-names.ts';
import { cx } from '#page/ui/look/cx.ts';
import { Badge } from '#page/ui/data/Badge.tsx';
import { formatDateTime, lookUp } from '#page/ui/format/index.ts';
import { Disclosure } from '#page/ui/layout/Disclosure.tsx';
import { toneText } from '#page/ui/look/tone.ts';
import type { GovernanceApproval } from './api.ts';
import { APPROVAL_RISK_LEVELS, APPROVAL_STATUSES, formatTimeLeft, minutesLeft } from './looks.ts';

interface ApprovalRowProps {
  item: GovernanceApproval;
  /**
   * Milliseconds, since minutesLeft subtracts it from the parsed creation time; each new value
   * brings the time left up to date.
   */
  now: number;
  open: boolean;
  onToggle: () => void;
  /** The form for the decision. */
  children: ReactNode;
}

export function ApprovalRow({ item, now, open, onToggle, children }: ApprovalRowProps) {
  // An unknown level such as 'extreme' takes the look of medium, so the icon and tone below can be
  // read.
  const risk = lookUp(APPROVAL_RISK_LEVELS, item.risk_level) ?? APPROVAL_RISK_LEVELS.medium;
  // An unknown status is labelled as pending, yet the form stays hidden because that test reads
  // item.status itself.
  const status = lookUp(APPROVAL_STATUSES, item.status) ?? APPROVAL_STATUSES.pending;
  // NaN when no expiry is known: NaN < 60 is false, so the dash isn't red, while an expired
  // request at -5 is.
  const minutes = minutesLeft(item.created_at, item.expire_minutes, now);
  return (
    <Disclosure
      open={open}
      onToggle={onToggle}
      mark={<risk.icon aria-hidden className={toneText[risk.tone]} />}
      title={<span title={item.action}>{item.action}</span>}
      note={
        <span className="flex items-center gap-3">
          {expertName(item.agent_name, item.expert_id)}
          <span className={cx('flex items-center gap-1', minutes < 60 && 'font-strong text-bad')}>
            <Clock aria-hidden className="size-3.5" />
            {formatTimeLeft(minutes)}
          </span>
        </span>
      }
      aside={
        <>
          <Badge tone={risk.tone}>{risk.label}</Badge>
          <span className={`shrink-0 text-caption ${toneText[status.tone]}`}>{status.label}</span>
        </>
      }
    >
      <div className="space-y-2 pl-7">
        {item.reason && <p className="wrap-anywhere">原因：{item.reason}</p>}
        <p className="flex flex-wrap gap-x-6 text-caption text-muted">
          <span>创建：{formatDateTime(item.created_at)}</span>
          {item.expire_minutes !== undefined && <span>过期：{item.expire_minutes} 分钟</span>}
          {item.solution_id && (
            <span>方案：{getSolution(item.solution_id)?.name ?? item.solution_id}</span>
          )}
        </p>
        {item.status === 'pending' && children}
      </div>
    </Disclosure>
  );
}
