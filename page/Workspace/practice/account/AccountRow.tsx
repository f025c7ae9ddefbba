/*
 * Draws contracts and invoices in one common row: title and status, customer, amount, date and a
 * link. Missing values become a dash, so that a gap in the data is visible and the row keeps its
 * shape.
 */
import { TextLink } from '#page/ui/actions/TextLink.tsx';
import { Badge } from '#page/ui/data/Badge.tsx';
import { formatDate, formatYuanExact } from '#page/ui/format/index.ts';
import { CONTRACT_STATUS_BADGES, type AccountStatus } from './statuses.ts';

function StatusChip({ status }: { status: AccountStatus }) {
  // There is no fallback here, so an unknown status has to be mapped to a known one before it gets
  // this far. The icon is renamed because JSX takes a lower-case name for an HTML tag.
  const { label, tone, icon: Icon } = CONTRACT_STATUS_BADGES[status];
  return (
    <Badge tone={tone}>
      <Icon aria-hidden className="size-3" />
      {label}
    </Badge>
  );
}

/** What is no date is shown as it came. */
const dateText = (time: string): string =>
  Number.isNaN(Date.parse(time)) ? time || '—' : formatDate(time);

interface AccountRowProps {
  title: string;
  status: AccountStatus;
  /**
   * Left out, the whole line is missing; an empty text keeps the line and shows a dash.
   */
  customer?: string;
  amount: number | undefined;
  time: string;
  /** Without an address there is no link. */
  link: { label: string; href: string | undefined };
}

/** One contract or invoice. */
export function AccountRow({ title, status, customer, amount, time, link }: AccountRowProps) {
  // The title is cut when it is too long, and the tooltip then still gives it in full.
  return (
    <li className="space-y-1 px-4 py-3">
      <div className="flex items-center justify-between gap-4">
        <h2 title={title} className="truncate font-strong">
          {title || '—'}
        </h2>
        <StatusChip status={status} />
      </div>
      {customer !== undefined && (
        <p className="wrap-anywhere text-muted">客户：{customer || '—'}</p>
      )}
      <div className="flex items-baseline justify-between gap-4 tabular-nums">
        <p>
          <span className="text-muted">金额：</span>
          {formatYuanExact(amount)}
        </p>
        <p className="truncate text-caption text-muted">{dateText(time)}</p>
      </div>
      {link.href && (
        <TextLink alone href={link.href}>
          {link.label}
        </TextLink>
      )}
    </li>
  );
}
