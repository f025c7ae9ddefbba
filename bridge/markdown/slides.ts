import type { DocxSection, PptxSlide } from '../records/documents.ts';
import { plainLines, plain } from './plain-lines.ts';

/** A slide for each heading and one for each table. What comes before the first heading stands under the title. */
export function slidesOf(title: string, sections: DocxSection[]): PptxSlide[] {
  const slides: PptxSlide[] = [];
  let lines: string[] = [];
  let heading = title;
  const close = (): void => {
    if (lines.length > 0) slides.push({ title: heading, bullets: lines });
    lines = [];
  };
  for (const section of sections) {
    if (section.type === 'heading') {
      close();
      heading = plain(section.text ?? '');
    } else if (section.type === 'table' && section.table) {
      close();
      slides.push({ title: heading, layout: 'table', table: section.table });
    } else lines.push(...plainLines([section], ''));
  }
  close();
  return slides.length > 0 ? slides : [{ title }];
}
