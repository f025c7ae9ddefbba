import { toneFill, type Hue } from '../look/tone.ts';

interface ProgressProps {
  label: string;
  /** From 0 to 100. */
  percent: number;
  tone?: Hue;
}

export function Progress({ label, percent, tone }: ProgressProps) {
  const value = Math.min(100, Math.max(0, percent));
  return (
    <div
      role="progressbar"
      aria-label={label}
      aria-valuenow={Math.round(value)}
      className="h-1 w-full overflow-hidden rounded-full bg-hover"
    >
      <div
        className={`h-full rounded-full transition-[width] ${tone ? toneFill[tone] : 'bg-accent'}`}
        style={{ width: `${value}%` }}
      />
    </div>
  );
}
