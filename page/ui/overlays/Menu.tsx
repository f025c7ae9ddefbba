import { Check, type LucideIcon } from 'lucide-react';
import { DropdownMenu as Radix } from 'radix-ui';
import type { ReactElement } from 'react';
import { KeyHint } from '../actions/KeyHint.tsx';
import { cx } from '../look/cx.ts';

interface MenuItem {
  label: string;
  icon?: LucideIcon;
  keys?: string;
  /** The current choice among the items. */
  checked?: boolean;
  danger?: boolean;
  disabled?: boolean;
  onSelect: () => void;
}

interface MenuProps {
  items: (MenuItem | 'line')[];
  align?: 'start' | 'end';
  /** The button that opens the menu. */
  children: ReactElement;
}

export function Menu({ items, align = 'start', children }: MenuProps) {
  return (
    <Radix.Root>
      <Radix.Trigger asChild>{children}</Radix.Trigger>
      <Radix.Portal>
        <Radix.Content
          align={align}
          sideOffset={4}
          collisionPadding={8}
          className="z-50 max-h-(--radix-dropdown-menu-content-available-height) min-w-44 animate-appear overflow-y-auto rounded-panel border border-line bg-raised p-1 shadow-float"
        >
          {items.map((item, index) =>
            item === 'line' ? (
              <Radix.Separator key={index} className="-mx-1 my-1 h-px bg-line" />
            ) : (
              <Radix.Item
                key={item.label}
                disabled={item.disabled}
                {...(item.checked !== undefined && {
                  role: 'menuitemradio',
                  'aria-checked': item.checked,
                })}
                onSelect={item.onSelect}
                className={cx(
                  'flex h-8 items-center gap-2 rounded-control px-2 outline-none data-disabled:opacity-45 data-highlighted:bg-hover',
                  item.danger && 'text-bad',
                )}
              >
                {item.icon && (
                  <item.icon aria-hidden className={item.danger ? undefined : 'text-muted'} />
                )}
                <span className="flex-1">{item.label}</span>
                {item.keys && <KeyHint keys={item.keys} />}
                {item.checked && <Check aria-hidden className="text-accent" />}
              </Radix.Item>
            ),
          )}
        </Radix.Content>
      </Radix.Portal>
    </Radix.Root>
  );
}
