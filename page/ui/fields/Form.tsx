import type { ReactNode } from 'react';
import { Button } from '../actions/Button.tsx';
import { Notice } from '../states/Notice.tsx';
import { useSubmit } from './use-submit.ts';

interface FormProps {
  /** The primary button: a verb and its object. */
  action: string;
  /** Neither the button nor Enter submits. */
  disabled?: boolean;
  /** What was submitted is still under way; `action` says so. */
  busy?: boolean;
  /** What it throws is shown above the buttons. */
  onSubmit: () => unknown;
  /** Left out when there is nothing to go back to. */
  onCancel?: (() => void) | undefined;
  children: ReactNode;
}

/** Fields that stand in a panel, with their buttons below the last one. Enter submits. */
export function Form(props: FormProps) {
  const { action, disabled = false, busy = false, onSubmit, onCancel, children } = props;
  const { submit, working, failure } = useSubmit({ disabled, busy, onSubmit });
  return (
    <form noValidate onSubmit={submit} className="space-y-3">
      {children}
      {failure && <Notice tone="bad">{failure}</Notice>}
      <div className="flex gap-2 pt-1">
        <Button look="primary" type="submit" disabled={disabled} busy={working}>
          {action}
        </Button>
        {onCancel && <Button onClick={onCancel}>取消</Button>}
      </div>
    </form>
  );
}
