import type { DocxSection, PptxSlide } from '../records/documents.ts';
import { plainLines, plain } from './plain-lines.ts';

/**
 * A slide for each heading and one for each table. What comes before the first heading stands under the title, and a
 * chapter's heading that only others follow stands alone.
 */
export function slidesOf(title: string, sections: DocxSection[]): PptxSlide[] {
  const slides: PptxSlide[] = [];
  let lines: string[] = [];
  let heading = title;
  let isShown = true;
  const close = (): void => {
    if (lines.length > 0 || !isShown) slides.push({ title: heading, bullets: lines });
    lines = [];
    isShown = true;
  };
  for (const section of sections) {
    if (section.type === 'heading') {
      close();
      heading = plain(section.text ?? '');
      isShown = false;
    } else if (section.type === 'table' && section.table) {
      if (lines.length > 0) close();
      isShown = true;
      slides.push({ title: heading, layout: 'table', table: section.table });
    } else lines.push(...plainLines([section], ''));
  }
  close();
  return slides.length > 0 ? slides : [{ title }];
}
