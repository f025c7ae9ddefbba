/*
 * Makes slides from the first twenty items of a datum: an answer is split by its sections,
 * anything else gets one slide with its text. If there are warnings, a last slide lists them.
 */
import { slidesOf } from '#bridge/markdown/slides.ts';
import type { PptxPayload, PptxSlide } from '#bridge/records/documents.ts';
import { inputName, isParsedFile, normalizeToArray } from '../datum.ts';
import { answerOrError, sectionsFor, type Content } from './content.ts';
import { valueText } from './value-text.ts';

const MOST_ITEMS = 20;

function slidesFor(item: unknown, at: number, content: Content): PptxSlide[] {
  const title = inputName(item) || `第 ${at + 1} 项`;
  if (!answerOrError(item))
    return [{ title, content: isParsedFile(item) ? item.text : valueText(item) }];
  // A slide with a heading of its own gets the item's title in front, as in `乙.pdf：结论`, so it can
  // still be told whose answer it belongs to.
  return slidesOf(title, sectionsFor(item, content)).map((slide) =>
    slide.title === title ? slide : { ...slide, title: `${title}：${slide.title}` },
  );
}

/** Adds to the warnings when items are left out. */
export function buildPptxPayload(content: Content): PptxPayload {
  const { datum, title, warnings } = content;
  const items = typeof datum === 'string' ? [datum] : normalizeToArray(datum);
  if (items.length > MOST_ITEMS) {
    warnings.push(`共 ${items.length} 项，演示文稿只列出了前 ${MOST_ITEMS} 项`);
  }
  const slides = items.slice(0, MOST_ITEMS).flatMap((item, at) => slidesFor(item, at, content));
  // Comes after the count warning was added above, so that one is listed too.
  if (warnings.length > 0) slides.push({ title: '请注意', content: warnings.join('\n') });
  return { title, slides };
}
