import type { LucideIcon } from 'lucide-react';
import { useRef, type KeyboardEvent } from 'react';
import { Button } from '../actions/Button.tsx';
import { isForInputMethod } from './keys.ts';

interface QuestionFieldProps {
  /** For screen readers; sighted people read the placeholder. */
  label: string;
  placeholder: string;
  value: string;
  onChange: (value: string) => void;
  onSubmit: () => void;
  /** The button at the end, which Enter presses too. */
  action: { text: string; label: string; icon: LucideIcon; busy: boolean };
}

/** The one line that a screen is about. */
export function QuestionField(props: QuestionFieldProps) {
  const { label, placeholder, value, onChange, onSubmit, action } = props;
  const field = useRef<HTMLInputElement>(null);

  const submit = (): void => {
    // The button takes no presses while it works, and would lose the focus to nothing.
    field.current?.focus();
    if (value.trim()) onSubmit();
  };
  const keyDown = ({ key, nativeEvent }: KeyboardEvent): void => {
    if (key === 'Enter' && !isForInputMethod(nativeEvent)) submit();
  };

  return (
    <div className="flex items-center gap-2 rounded-panel border border-edge bg-surface p-1.5 transition hover:border-faint has-[input:focus-visible]:border-(--focus)">
      <input
        ref={field}
        aria-label={label}
        placeholder={placeholder}
        value={value}
        autoFocus
        autoComplete="off"
        onChange={(event) => onChange(event.target.value)}
        onKeyDown={keyDown}
        className="h-8 min-w-0 flex-1 px-2.5 outline-none placeholder:text-fg/55"
      />
      <Button
        look="primary"
        icon={action.icon}
        busy={action.busy}
        disabled={!value.trim()}
        aria-label={action.label}
        onClick={submit}
      >
        {action.text}
      </Button>
    </div>
  );
}
