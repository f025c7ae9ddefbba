import { within } from '#bridge/markdown/clock.ts';
import { sectionsOf } from '#bridge/markdown/sections.ts';
import type { DocxSection } from '#bridge/records/documents.ts';

/** What it says, as it was written. */
export const plainSection = (text: string): DocxSection => ({
  type: 'paragraph',
  text: [{ text }],
});

/** Thousands of quotes keep the parser busy for minutes, and the document would come to nothing. */
const MOST_MS = 10_000;

/** An answer's sections. One that can't be read in time, or not at all, costs a report its layout, not its words. */
export function answerSections(text: string, above = 0): DocxSection[] {
  try {
    return within(MOST_MS, () => sectionsOf(text, above));
  } catch {
    return [plainSection(text)];
  }
}
