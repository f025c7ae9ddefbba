import { failureText } from '#page/service/errors.ts';
import { Notice } from '#page/ui/states/Notice.tsx';

/** Why something didn't work, beside the button that started it. Nothing while all is well. */
export function FailureNotice({ error }: { error: Error | null | undefined }) {
  return error ? <Notice tone="bad">{failureText(error)}</Notice> : null;
}
