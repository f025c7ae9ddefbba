import type { LucideIcon } from 'lucide-react';
import type { ReactNode } from 'react';
import { StatTile } from '#page/ui/data/StatTile.tsx';
import { Card } from '#page/ui/layout/Card.tsx';
import { PageHeader } from '#page/ui/layout/PageHeader.tsx';
import { Panel } from '#page/ui/layout/Panel.tsx';
import { ErrorState } from '#page/ui/states/ErrorState.tsx';
import { Notice } from '#page/ui/states/Notice.tsx';
import { RetryNotice } from '#page/ui/states/RetryNotice.tsx';
import { Spinner } from '#page/ui/states/Spinner.tsx';

interface InvestPageFrameProps {
  title: string;
  subtitle: string;
  icon: LucideIcon;
  /** Directly behind the title. */
  mark?: ReactNode;
  /** Buttons at the end of the head. */
  actions?: ReactNode;
  children: ReactNode;
}

export function InvestPageFrame({
  title,
  subtitle,
  icon: Icon,
  mark,
  actions,
  children,
}: InvestPageFrameProps) {
  return (
    <Panel>
      <PageHeader title={title} note={subtitle} icon={<Icon aria-hidden />} mark={mark}>
        {actions}
      </PageHeader>
      {children}
    </Panel>
  );
}

/** Stands in a `StatRow`. */
export function InvestStatCard({
  label,
  value,
  sub,
}: {
  label: string;
  value: string;
  sub?: string;
}) {
  return (
    <StatTile
      label={label}
      value={<span title={value}>{value}</span>}
      note={<span className="wrap-anywhere">{sub}</span>}
    />
  );
}

/** Nothing without a message. */
export function InvestErrorBanner({ message }: { message: string | null | undefined }) {
  return message ? <Notice tone="bad">{message}</Notice> : null;
}

interface InvestLoadErrorProps {
  /** Nothing without one. */
  message: string | null | undefined;
  /** Whether there is something else to show: then it stands above that, otherwise in its place. */
  partial: boolean;
  onRetry: () => void;
}

/** What never came is neither counted nor called empty: this is all that is said of it. */
export function InvestLoadError({ message, partial, onRetry }: InvestLoadErrorProps) {
  if (!message) return null;
  if (!partial) return <ErrorState title="加载失败" text={message} onRetry={onRetry} />;
  return (
    <RetryNotice tone="bad" onRetry={onRetry}>
      {message}
    </RetryNotice>
  );
}

export function InvestLoadingCard({
  label = '加载中...',
  children,
}: {
  label?: string;
  children?: ReactNode;
}) {
  return (
    <Card>
      <div className="space-y-1 py-8 text-center text-muted">
        <p className="flex items-center justify-center gap-2">
          <Spinner />
          {label}
        </p>
        {children}
      </div>
    </Card>
  );
}

export function InvestEmptyNote({ message }: { message: string }) {
  return (
    <p className="rounded-panel border border-dashed border-edge px-4 py-8 text-center text-muted">
      {message}
    </p>
  );
}
