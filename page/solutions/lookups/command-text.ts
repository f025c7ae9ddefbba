import type { SlashCommand } from '../records.ts';

/** What the user types to call it; the solutions write it in two ways. */
export const commandText = (command: SlashCommand): string => command.cmd ?? command.command ?? '';
