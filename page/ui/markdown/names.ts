import type { Blocks, Definition } from './blocks.ts';

export interface Answer {
  blocks: string[];
  /** The footnotes, as a list in the order in which the text calls them; '' without any. */
  notes: string;
}

const keyOf = (name: string): string => name.toLowerCase();

/** What a note says: its paragraph, and those below that are indented. */
function noteText(block: string, line: string): string {
  const text = block.slice(block.indexOf(line) + line.indexOf(']:') + 2);
  return text.split(/\n\s*\n(?! {2,}\S)|\n(?=\[\^)/)[0]!.trim();
}

/**
 * Gives each block the lines that it refers to by name, as blocks are read alone. Footnotes are numbered over the whole
 * answer: to a block, a note is its number.
 */
export function resolveNames({ blocks, definitions }: Blocks): Answer {
  if (definitions.length === 0) return { blocks, notes: '' };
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
  const resolved = blocks.map((block) => {
    const names = new Set(
      Array.from(block.matchAll(/\[([^[\]]+)\](?!:)/g), ([, name]) => keyOf(name!)),
    );
    const lines = [...names].flatMap((name) => {
      const definition = named.get(name);
      if (!definition) return [];
      return name.startsWith('^') ? `[${name}]: ${numberOf(definition)}` : definition.line;
    });
    // In front, as a code block at the end may still be open.
    return lines.length > 0 ? `${lines.join('\n')}\n\n${block.replace(/^[ \t]+/, '')}` : block;
  });
  // A note that nothing calls is still to be read.
  for (const [name, definition] of named) if (name.startsWith('^')) numberOf(definition);
  const list = Array.from(notes, ([{ block, line }, number]) => {
    const marker = `${number}. `;
    const text = noteText(blocks[block]!, line).replaceAll('\n', `\n${' '.repeat(marker.length)}`);
    return marker + text;
  });
  return { blocks: resolved, notes: list.join('\n') };
}
