import { toneFill, type Hue } from '../look/tone.ts';

interface ShareBarProps {
  /** What is split; the figures themselves stand beside the bar. */
  label: string;
  parts: readonly { name: string; value: number; tone: Hue }[];
}

/** A whole, split in proportion to its parts. Those that are not above 0 take no room. */
export function ShareBar({ label, parts }: ShareBarProps) {
  const shown = parts.filter(({ value }) => value > 0);
  const whole = shown.reduce((sum, { value }) => sum + value, 0);
  return (
    <div role="img" aria-label={label} className="flex h-1.5 gap-0.5 overflow-hidden rounded-full">
      {shown.map(({ name, value, tone }) => (
        <div
          key={name}
          title={name}
          className={toneFill[tone]}
          style={{ width: `${(value / whole) * 100}%` }}
        />
      ))}
    </div>
  );
}
