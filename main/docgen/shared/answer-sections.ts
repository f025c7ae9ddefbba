import { sectionsOf } from '#bridge/markdown/sections.ts';
import type { DocxSection } from '#bridge/records/documents.ts';

/** What it says, as it was written. */
export const plainSection = (text: string): DocxSection => ({
  type: 'paragraph',
  text: [{ text }],
});

/** An answer's sections. One that is too deeply nested to be read costs a report its layout, not its words. */
export function answerSections(text: string, above = 0): DocxSection[] {
  try {
    return sectionsOf(text, above);
  } catch {
    return [plainSection(text)];
  }
}
