/*
 * Shows the matching commands and lets the keyboard move through them while the focus stays in the
 * text field. For that it listens on the window, and the arrows, Enter and Escape work on the same
 * list that is drawn.
 */
import { useEffect, useEffectEvent, useState } from 'react';
import { commandText } from '#page/solutions/lookups/command-text.ts';
import type { SlashCommand } from '#page/solutions/records.ts';
import { isForInputMethod } from '#page/ui/fields/keys.ts';
import { SuggestionList } from '#page/ui/overlays/SuggestionList.tsx';
import { matchingCommands } from './slash-commands.ts';

interface SlashCommandMenuProps {
  commands: SlashCommand[];
  /** What follows the slash. */
  query: string;
  onSelect: (command: SlashCommand) => void;
  onClose: () => void;
}

/** The commands that fit what is typed after a slash. */
export function SlashCommandMenu({ commands, query, onSelect, onClose }: SlashCommandMenuProps) {
  // The position is kept with the query it was chosen for, so a changed query makes it void at
  // once, without an effect to reset it.
  const [{ active, of }, setActive] = useState({ active: 0, of: query });
  // Another query begins at its first match.
  const at = of === query ? active : 0;
  const go = (position: number) => setActive({ active: position, of: query });
  const shown = matchingCommands(commands, query);

  // The listener is added once, yet this handler sees the list, position and callbacks of the
  // latest render.
  const press = useEffectEvent((event: KeyboardEvent) => {
    if (isForInputMethod(event)) return;
    const chosen = shown[at];
    const act = {
      ArrowDown: () => go((at + 1) % shown.length),
      // Both arrows wrap around. Of three commands, going up from 0 gives (0 + 3 - 1) % 3 = 2.
      ArrowUp: () => go((at + shown.length - 1) % shown.length),
      Enter: () => chosen && onSelect(chosen),
      Escape: onClose,
    }[event.key];
    // With no match, arrows and Enter keep their usual effect and the remainder by zero is never
    // taken; Escape still closes.
    if (!act || (!chosen && event.key !== 'Escape')) return;
    event.preventDefault();
    act();
  });
  useEffect(() => {
    const listener = (event: KeyboardEvent) => press(event);
    window.addEventListener('keydown', listener);
    return () => window.removeEventListener('keydown', listener);
  }, []);

  if (shown.length === 0) return null;
  return (
    <SuggestionList
      title="快捷工具"
      active={at}
      onActive={go}
      onChoose={(position) => onSelect(shown[position]!)}
      items={shown.map((command) => ({
        id: commandText(command) + command.label,
        sign: command.icon,
        label: command.label,
        note: command.description,
        aside: commandText(command),
      }))}
    />
  );
}
