import type { ReactNode } from 'react';
import { Button } from '../actions/Button.tsx';

interface PageHeaderProps {
  title: string;
  /** A line icon in front of the title, where the thing has one of its own. */
  icon?: ReactNode;
  /** One line on what the panel is for or what it shows now. */
  note?: ReactNode;
  /** Stands directly behind the title, such as a badge. */
  mark?: ReactNode;
  /** The way out of a detail, such as "← 品牌列表". */
  back?: { label: string; onClick: () => void };
  /** Buttons; the primary one comes last. */
  children?: ReactNode;
}

/** The head of a panel that has a title of its own. */
export function PageHeader({ title, icon, note, mark, back, children }: PageHeaderProps) {
  return (
    <header className="flex flex-wrap items-end justify-between gap-x-6 gap-y-3">
      <div className="min-w-0">
        {back && (
          <div className="-ml-2 mb-1">
            <Button look="quiet" size="small" onClick={back.onClick}>
              {back.label}
            </Button>
          </div>
        )}
        <div className="flex items-center gap-2">
          {icon && <span className="grid shrink-0 text-accent">{icon}</span>}
          <h1 className="truncate text-title font-strong">{title}</h1>
          {mark}
        </div>
        {note && <p className="text-muted">{note}</p>}
      </div>
      {children && <div className="flex flex-wrap gap-2">{children}</div>}
    </header>
  );
}
