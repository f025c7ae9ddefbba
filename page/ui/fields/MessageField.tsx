import type { ComponentProps, ReactNode } from 'react';
import { cx } from '../look/cx.ts';

interface MessageFieldProps extends Omit<
  ComponentProps<'textarea'>,
  'className' | 'style' | 'rows' | 'value' | 'onChange'
> {
  label: string;
  value: string;
  /** `whole`: it comes from an input method still at work or from the clipboard, which nobody may shorten unasked. */
  onChange: (value: string, whole: boolean) => void;
  /** Above the text, such as the files that go with it. */
  above?: ReactNode;
  /** Below the text, such as a counter. */
  below?: ReactNode;
  /** Buttons at the end; the one that sends comes last. */
  tools?: ReactNode;
  invalid?: boolean;
  /** Not for everybody in the conversation: it looks unlike a public reply. */
  limited?: boolean;
  /** For a small window: it grows to three lines. */
  low?: boolean;
}

/** Where a message is written: it begins with one line and grows with the text. */
export function MessageField(props: MessageFieldProps) {
  const {
    label,
    value,
    onChange,
    above,
    below,
    tools,
    invalid = false,
    limited = false,
    low = false,
    ...rest
  } = props;
  return (
    <div
      className={cx(
        // It has the focus nearly always: a thin line says so.
        'rounded-panel border p-1.5 transition [anchor-name:--message-field]',
        limited ? 'border-dashed bg-warn/12' : 'bg-surface',
        invalid && 'border-bad',
        limited && !invalid && 'border-warn',
        !limited &&
          !invalid &&
          'border-edge hover:border-faint has-[textarea:focus-visible]:border-(--focus)',
      )}
    >
      {above}
      <div className="flex items-end gap-1">
        <textarea
          aria-label={label}
          aria-invalid={invalid}
          rows={1}
          value={value}
          onChange={({ target, nativeEvent }) => {
            const { isComposing, inputType } = nativeEvent as InputEvent;
            onChange(target.value, isComposing || /^insertFrom(Paste|Drop)/.test(inputType));
          }}
          className={cx(
            'field-sizing-content min-w-0 flex-1 resize-none px-2 py-1.5 outline-none placeholder-shown:truncate placeholder:text-fg/55',
            low ? 'max-h-20' : 'max-h-32',
          )}
          {...rest}
        />
        {tools}
      </div>
      {below}
    </div>
  );
}
