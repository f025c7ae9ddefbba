import { cx } from '../look/cx.ts';
import { controlLook } from './Field.tsx';

interface CodeAreaProps {
  /** For screen readers. */
  label: string;
  value: string;
  onChange: (value: string) => void;
  placeholder?: string;
}

/** An editor for source text such as Markdown; it fills its parent. */
export function CodeArea({ label, value, onChange, placeholder }: CodeAreaProps) {
  return (
    <textarea
      aria-label={label}
      spellCheck={false}
      value={value}
      placeholder={placeholder}
      onChange={(event) => onChange(event.target.value)}
      className={cx(controlLook, 'block h-full resize-none py-2 font-mono leading-6')}
    />
  );
}
