import type { LucideIcon } from 'lucide-react';

const looks = {
  passed: 'bg-accent/12 text-accent hover:bg-accent/20',
  current: 'bg-primary text-on-primary',
  ahead: 'bg-field text-muted hover:bg-hover hover:text-fg',
};

interface StepButtonsProps {
  label: string;
  steps: readonly { label: string; icon?: LucideIcon }[];
  /** Counted from 0. */
  current: number;
  onGo: (step: number) => void;
}

/** The steps of a set-up in a row. Each can be opened at any time. */
export function StepButtons({ label, steps, current, onGo }: StepButtonsProps) {
  const lookOf = (at: number) => (at < current ? 'passed' : at > current ? 'ahead' : 'current');
  return (
    <nav aria-label={label} className="flex gap-2">
      {steps.map(({ label: name, icon: Icon }, at) => (
        <button
          key={name}
          type="button"
          aria-current={at === current ? 'step' : undefined}
          onClick={() => onGo(at)}
          className={`inline-flex h-8 flex-1 items-center justify-center gap-1.5 rounded-control px-3 whitespace-nowrap transition ${looks[lookOf(at)]}`}
        >
          {Icon && <Icon aria-hidden />}
          {name}
        </button>
      ))}
    </nav>
  );
}
