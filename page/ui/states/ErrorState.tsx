import { RotateCw, TriangleAlert } from 'lucide-react';
import { Button } from '../actions/Button.tsx';
import { toneText } from '../look/tone.ts';

interface ErrorStateProps {
  title: string;
  /** What went wrong, in the words the program got. */
  text: string;
  /** `warn` for what isn't broken, only not there yet. */
  tone?: 'bad' | 'warn';
  onRetry?: () => void;
  /** For screen readers, when several things on the screen can be retried. */
  retryLabel?: string;
}

export function ErrorState({ title, text, tone = 'bad', onRetry, retryLabel }: ErrorStateProps) {
  return (
    <div
      role="alert"
      className="mx-auto flex max-w-80 flex-col items-center px-4 py-12 text-center"
    >
      <TriangleAlert aria-hidden className={`mb-3 size-6 stroke-[1.5] ${toneText[tone]}`} />
      <p>{title}</p>
      <p className="mt-1 text-caption wrap-anywhere text-muted">{text}</p>
      {onRetry && (
        <div className="mt-4">
          <Button icon={RotateCw} aria-label={retryLabel} onClick={onRetry}>
            重试
          </Button>
        </div>
      )}
    </div>
  );
}
