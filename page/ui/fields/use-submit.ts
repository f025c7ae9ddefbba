import { useState, type FormEvent } from 'react';

interface Submission {
  /** Neither the button nor Enter submits. */
  disabled?: boolean | undefined;
  /** For work that is watched elsewhere, such as a mutation; a promise of `onSubmit` counts by itself. */
  busy?: boolean | undefined;
  /** What it throws is shown, and all that was typed is still there. */
  onSubmit: () => unknown;
}

/** What every form does when it is submitted: once at a time, and a failure is told. */
export function useSubmit({ disabled, busy, onSubmit }: Submission) {
  const [waiting, setWaiting] = useState(false);
  const [failure, setFailure] = useState<string>();
  const working = busy === true || waiting;

  const submit = async (event: FormEvent) => {
    event.preventDefault();
    // React hands the event on to a form around a dialog.
    event.stopPropagation();
    if (working || disabled) return;
    setFailure(undefined);
    setWaiting(true);
    try {
      await onSubmit();
    } catch (reason) {
      setFailure((reason instanceof Error && reason.message) || '操作失败，请重试');
    } finally {
      setWaiting(false);
    }
  };
  return { submit: (event: FormEvent) => void submit(event), working, failure };
}
