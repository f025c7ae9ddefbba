import { useId, type ComponentProps, type ReactNode } from 'react';
import { Button } from '../actions/Button.tsx';
import { useSubmit } from '../fields/use-submit.ts';
import { Notice } from '../states/Notice.tsx';
import { Dialog } from './Dialog.tsx';

interface FormDialogProps extends Pick<ComponentProps<typeof Dialog>, 'title' | 'text' | 'width'> {
  /** The primary button: a verb and its object. */
  action: string;
  /** Its text while the work goes on: 保存中... */
  busyText?: string;
  /** For work that is watched elsewhere, such as a mutation; a promise of `onSubmit` counts by itself. */
  busy?: boolean;
  /** Neither the button nor Enter submits. */
  disabled?: boolean;
  /** Why the last try failed. What `onSubmit` throws is shown in the same place. */
  error?: string | undefined;
  /** Closing is the caller's, once the work has succeeded: after a failure all that was typed is still there. */
  onSubmit: () => unknown;
  onClose: () => void;
  children: ReactNode;
}

/** A dialog with fields. Enter submits, unless it ends the composing of a Chinese word. */
export function FormDialog(props: FormDialogProps) {
  const { action, busyText = action, busy, disabled, error, onSubmit, children, ...dialog } = props;
  const form = useId();
  const { submit, working, failure } = useSubmit({ disabled, busy, onSubmit });
  const shown = error || failure;

  return (
    <Dialog
      {...dialog}
      staysOnOutsidePress
      actions={
        <>
          <Button onClick={dialog.onClose}>取消</Button>
          <Button look="primary" type="submit" form={form} busy={working} disabled={disabled}>
            {working ? busyText : action}
          </Button>
        </>
      }
    >
      <form id={form} noValidate onSubmit={submit} className="space-y-3">
        {children}
        {shown && <Notice tone="bad">{shown}</Notice>}
      </form>
    </Dialog>
  );
}
