import { CircleAlert, CircleCheck, Info, TriangleAlert } from 'lucide-react';
import type { ReactNode } from 'react';
import { toneText, toneTint, type Tone } from '../look/tone.ts';

const icons = {
  neutral: Info,
  info: Info,
  good: CircleCheck,
  warn: TriangleAlert,
  bad: CircleAlert,
};

const roles: Partial<Record<Tone, string>> = { good: 'status', bad: 'alert' };

interface NoticeProps {
  tone?: Tone;
  children: ReactNode;
  /** A small button that does something about it. */
  action?: ReactNode;
}

/** A message that stays where it belongs: above a form, on top of a list. Results are read aloud. */
export function Notice({ tone = 'neutral', children, action }: NoticeProps) {
  const Icon = icons[tone];
  return (
    <div
      role={roles[tone]}
      className={`flex items-start gap-2 rounded-control px-3 py-1.5 ${toneTint[tone]}`}
    >
      <Icon aria-hidden className={`mt-0.5 ${toneText[tone]}`} />
      <div className="min-w-0 flex-1 wrap-anywhere">{children}</div>
      {action && <div className="-my-1 flex">{action}</div>}
    </div>
  );
}
