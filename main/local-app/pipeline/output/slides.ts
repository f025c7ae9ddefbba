import type { PptxPayload } from '#bridge/records/documents.ts';
import { asText, inputName, normalizeToArray } from '../datum.ts';
import { answerOrError, type Content } from './content.ts';

const MOST_ITEMS = 20;

/** Adds to the warnings when items are left out. */
export function buildPptxPayload({ datum, title, warnings }: Content): PptxPayload {
  const items = typeof datum === 'string' ? [datum] : normalizeToArray(datum);
  if (items.length > MOST_ITEMS) {
    warnings.push(`共 ${items.length} 项，演示文稿只列出了前 ${MOST_ITEMS} 项`);
  }
  const slides = items.slice(0, MOST_ITEMS).map((item, at) => ({
    title: inputName(item) || `第 ${at + 1} 项`,
    content: answerOrError(item) || asText(item),
  }));
  if (warnings.length > 0) slides.push({ title: '请注意', content: warnings.join('\n') });
  return { title, slides };
}
