import { addressLine } from '#bridge/markdown/part-blocks.ts';
import type { Definition, Parts } from './blocks.ts';

export interface Block {
  text: string;
  /** What it calls by name, as lines to stand before it. */
  names: string;
}

export interface Answer {
  blocks: Block[];
  /** The footnotes, as a list in the order in which the text calls them; '' without any. */
  notes: string;
}

const keyOf = (name: string): string => name.toLowerCase();

/** What a note says: its line, and those below that are indented. */
function noteText(block: string, line: string): string {
  const start = block.indexOf(line) + line.indexOf(']:') + 2;
  const next = /\n\S/g;
  next.lastIndex = start;
  return block.slice(start, next.exec(block)?.index).trim();
}

/**
 * Gives each block the lines that it refers to by name, as blocks are read alone. Footnotes are numbered over the whole
 * answer: to a block, a note is its number.
 */
export function resolveNames({ blocks, definitions }: Parts): Answer {
  if (definitions.length === 0) {
    return { blocks: blocks.map((text) => ({ text, names: '' })), notes: '' };
  }
  const named = new Map<string, Definition>();
  for (const definition of definitions) {
    // The first explanation of a name counts.
    const key = keyOf(definition.name);
    if (!named.has(key)) named.set(key, definition);
  }
  const notes = new Map<Definition, number>();
  const numberOf = (note: Definition): number => {
    if (!notes.has(note)) notes.set(note, notes.size + 1);
    return notes.get(note)!;
  };
  const resolved = blocks.map((text) => {
    const names = new Set(Array.from(text.matchAll(/\[([^[\]]+)\]/g), ([, name]) => keyOf(name!)));
    const lines = [...names].flatMap((name) => {
      const definition = named.get(name);
      if (!definition) return [];
      return name.startsWith('^')
        ? `[${name}]: ${numberOf(definition)}`
        : addressLine(definition.line);
    });
    // In front, as a code block at the end may still be open.
    return { text, names: lines.map((line) => `${line}\n`).join('') };
  });
  const list = Array.from(notes, ([{ block, line }, number]) => {
    const marker = `${number}. `;
    const text = noteText(blocks[block]!, line).replaceAll('\n', `\n${' '.repeat(marker.length)}`);
    return marker + text;
  });
  return { blocks: resolved, notes: list.join('\n') };
}
