import { Check, type LucideIcon } from 'lucide-react';
import { Popover as Radix } from 'radix-ui';
import { useState, type KeyboardEvent, type ReactElement } from 'react';

interface ListBoxProps<Id extends string> {
  label: string;
  /** A line sets one that is `apart` off from those above it. */
  options: { id: Id; label: string; note?: string; icon?: LucideIcon; apart?: boolean }[];
  value: Id;
  onChange: (id: Id) => void;
  /** The button that opens the list. */
  children: ReactElement;
}

const optionsAround = (element: Element): HTMLElement[] => [
  ...(element.closest('[role=listbox]')?.querySelectorAll<HTMLElement>('[role=option]') ?? []),
];

function move(event: KeyboardEvent<HTMLElement>): void {
  const options = optionsAround(event.currentTarget);
  const at = options.indexOf(event.currentTarget);
  const goal = { ArrowDown: at + 1, ArrowUp: at - 1, Home: 0, End: -1 }[event.key];
  if (goal === undefined) return;
  event.preventDefault();
  options.at(goal % options.length)?.focus();
}

/** One choice among several, behind a button of any kind. In a form it is a `SelectField`. */
export function ListBox<Id extends string>(props: ListBoxProps<Id>) {
  const [open, setOpen] = useState(false);
  const choose = (id: Id) => {
    setOpen(false);
    props.onChange(id);
  };
  return (
    <Radix.Root open={open} onOpenChange={setOpen}>
      <Radix.Trigger asChild aria-haspopup="listbox">
        {props.children}
      </Radix.Trigger>
      <Radix.Portal>
        <Radix.Content
          role="listbox"
          aria-label={props.label}
          align="start"
          sideOffset={4}
          collisionPadding={8}
          className="z-50 max-h-(--radix-popover-content-available-height) min-w-44 animate-appear overflow-y-auto rounded-panel border border-line bg-raised p-1 shadow-float"
        >
          {props.options.map(({ id, label, note, icon: Icon, apart }) => (
            <button
              key={id}
              data-apart={apart}
              type="button"
              role="option"
              aria-selected={id === props.value}
              onClick={() => choose(id)}
              onKeyDown={move}
              className="flex min-h-8 w-full max-w-form items-center gap-2 rounded-control px-2 py-1 text-left outline-none hover:bg-hover focus-visible:bg-hover data-apart:mt-1 data-apart:rounded-t-none data-apart:border-t data-apart:border-line"
            >
              {Icon && <Icon aria-hidden className="text-muted" />}
              <span className="flex-1">
                {label}
                {note && <span className="block text-caption text-muted">{note}</span>}
              </span>
              {id === props.value && <Check aria-hidden className="text-accent" />}
            </button>
          ))}
        </Radix.Content>
      </Radix.Portal>
    </Radix.Root>
  );
}
