import { Search, X } from 'lucide-react';
import type { ReactNode } from 'react';
import { IconButton } from '../actions/IconButton.tsx';
import { TextField } from './TextField.tsx';

interface SearchFieldProps {
  /** For screen readers; sighted people read the placeholder. */
  label: string;
  value: string;
  onChange: (value: string) => void;
  placeholder?: string;
  /** Enter; left out where the list follows every letter. */
  onSearch?: () => void;
  /** Takes the place of the sign that empties the field. */
  end?: ReactNode;
}

export function SearchField({ label, value, onChange, onSearch, ...props }: SearchFieldProps) {
  const { placeholder = label, end } = props;
  return (
    <form
      role="search"
      className="relative w-full max-w-field"
      onSubmit={(event) => {
        event.preventDefault();
        onSearch?.();
      }}
    >
      <TextField
        label={label}
        labelHidden
        type="search"
        value={value}
        onChange={onChange}
        placeholder={placeholder}
        start={<Search aria-hidden />}
        end={
          end ??
          (value && <IconButton icon={X} size="small" label="清空" onClick={() => onChange('')} />)
        }
      />
    </form>
  );
}
