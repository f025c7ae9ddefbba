import type { LucideIcon } from 'lucide-react';
import type { ReactNode } from 'react';
import { StatTile } from '#page/ui/data/StatTile.tsx';
import { Card } from '#page/ui/layout/Card.tsx';
import { PageHeader } from '#page/ui/layout/PageHeader.tsx';
import { Panel } from '#page/ui/layout/Panel.tsx';
import { Notice } from '#page/ui/states/Notice.tsx';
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
