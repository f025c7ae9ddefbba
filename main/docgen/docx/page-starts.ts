import type { Section } from './read-sections.ts';

export interface PlacedSection extends Section {
  /** It begins a new page. */
  startsPage?: boolean;
}

const CAN_START = new Set(['heading', 'paragraph']);

/**
 * Lets what follows a page break begin its page. A break of its own would leave a line free there, and after a full
 * page a whole page.
 */
export function withPageStarts(sections: Section[]): PlacedSection[] {
  const placed: PlacedSection[] = [];
  let isWaiting = false;
  for (const section of sections) {
    const isBreak = section.type === 'pagebreak';
    const startsPage = isWaiting && CAN_START.has(section.type ?? '');
    if (isWaiting && !startsPage) placed.push({ type: 'pagebreak' });
    if (!isBreak) placed.push({ ...section, startsPage });
    isWaiting = isBreak;
  }
  return placed;
}
