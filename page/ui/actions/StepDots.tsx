import { cx } from '../look/cx.ts';

interface StepDotsProps {
  label: string;
  steps: readonly { id: string; label: string }[];
  current: string | undefined;
  onGo: (id: string) => void;
}

/** Leads to the parts of something long; it stands at the edge of the window. */
export function StepDots({ label, steps, current, onGo }: StepDotsProps) {
  return (
    <nav aria-label={label}>
      <ol>
        {steps.map((step) => (
          <li key={step.id}>
            <button
              type="button"
              title={step.label}
              aria-label={step.label}
              aria-current={step.id === current ? 'step' : undefined}
              onClick={() => onGo(step.id)}
              className="group relative grid size-7 place-items-center rounded-control"
            >
              <span
                className={cx(
                  'rounded-full transition',
                  step.id === current
                    ? 'size-2.5 bg-accent'
                    : 'size-1.5 bg-faint group-hover:bg-fg',
                )}
              />
              <span
                aria-hidden
                className="pointer-events-none absolute right-full mr-1 text-caption whitespace-nowrap text-muted opacity-0 transition group-hover:opacity-100 group-focus-visible:opacity-100"
              >
                {step.label}
              </span>
            </button>
          </li>
        ))}
      </ol>
    </nav>
  );
}
