import { clean } from './clean.ts';
import { plainOf } from './plain.ts';

/** Rows without their table, or items without their list, would be nothing elsewhere. */
const PART = 'thead, tbody, tfoot, tr, table, ul, ol';
const INLINE = 'strong, b, em, i, del, sub, sup, code, a';

/** The selected part of the page. */
function selected(range: Range): HTMLElement {
  const common = range.commonAncestorContainer;
  const within = common instanceof Element ? common : common.parentElement!;
  const whole =
    within.closest('pre') ??
    (within.matches(PART) ? within.closest('table, ul, ol') : within.closest(INLINE));
  const place = document.createElement('div');
  for (const node of whole ? [whole] : within.childNodes) place.append(...clean(node, range));
  return place;
}

/** What the user copies brings the dark window's colours into a letter, if the browser has its way. */
function copy(event: ClipboardEvent): void {
  const selection = getSelection();
  const inField = (event.target as Element).closest?.('input, textarea, [contenteditable]');
  if (!event.clipboardData || inField || !selection || selection.isCollapsed) return;
  const place = selected(selection.getRangeAt(0));
  event.clipboardData.setData('text/html', `<meta charset="utf-8">${place.innerHTML}`);
  event.clipboardData.setData('text/plain', plainOf(place));
  event.preventDefault();
}

export const cleanCopies = (): void => document.addEventListener('copy', copy);
