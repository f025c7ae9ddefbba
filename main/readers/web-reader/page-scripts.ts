/*
 * Builds the expressions that are evaluated inside a page, as strings. One tells whether a
 * selector matches yet, the other gathers title, text, links and tables. The constants hold
 * functions in text form, and the two builders append JSON arguments to turn them into calls.
 * `extractionScript` filters its selector itself, while `presenceScript` takes what it is given,
 * so its caller filters first.
 */
import type { WebReadRequest } from '#bridge/records/web-reader.ts';

// What runs inside the page. Selectors reach it as JSON texts only, never as script.

const SAFE_SELECTOR_RE = /^[A-Za-z0-9\s\-_.,:#[\]=~|^$*>"'+()@]+$/;

/**
 * The words are tested apart because their characters all pass the pattern. An empty selector
 * fails, as does one with a slash or backslash.
 */
const isSafeCssSelector = (selector: string): boolean =>
  selector.length <= 300 &&
  SAFE_SELECTOR_RE.test(selector) &&
  !/javascript:|expression\(/i.test(selector);

/** One that fails the guard counts as not given. */
export const sanitizeSelector = (selector?: string): string | undefined =>
  selector && isSafeCssSelector(selector) ? selector : undefined;

/**
 * A selector can pass the guard and still be bad CSS, such as "a[", on which `querySelectorAll`
 * throws.
 */
const MATCHES = `(selector) => {
  try {
    return [...document.querySelectorAll(selector)];
  } catch {
    throw '选择器无效: ' + selector;
  }
}`;

/**
 * `String.raw` keeps each \n as two characters; a real line break inside the quotes would be a
 * syntax error in the page. With a selector, the text comes from all matches but links and tables
 * from the first alone. A table row takes the header's names only if it has as many cells: under
 * two names, a row of three gets col0, col1 and col2.
 */
const EXTRACT = String.raw`({ selector, extractLinks, extractTables }, matches) => {
  const visibleText = (element) => element.innerText ?? element.textContent;

  const mainText = () => {
    const copy = (document.body ?? document.documentElement).cloneNode(true);
    const each = (css, change) => copy.querySelectorAll(css).forEach(change);
    each('script,style,nav,header,footer,iframe,noscript,.ad,.ads,.sidebar', (part) => part.remove());
    // A copy has no layout: without these, paragraphs and the figures of a row would run together.
    each('p,div,br,li,dt,dd,tr,h1,h2,h3,h4,h5,h6,pre,section,article,table,ul,ol', (block) => block.after('\n'));
    each('td,th', (cell) => cell.after('\t'));
    return copy.textContent.split('\n').map((line) => line.trimEnd()).join('\n').replace(/\n{3,}/g, '\n\n').trim();
  };

  const linkOf = (anchor) => ({ text: visibleText(anchor).trim().slice(0, 200), href: anchor.href });
  const isWebLink = ({ text, href }) => text && typeof href === 'string' && href.startsWith('http');

  const rowsOf = (table) => {
    const texts = (row) => [...(row?.cells ?? [])].map((cell) => visibleText(cell).trim());
    const head = table.tHead?.rows[0] ?? table.rows[0];
    const names = texts(head);
    const record = (cells) =>
      Object.fromEntries(cells.map((cell, i) => [cells.length === names.length ? names[i] || 'col' + i : 'col' + i, cell]));
    return [...table.rows].filter((row) => row !== head && row.cells.length > 0).map(texts).map(record);
  };

  const chosen = selector ? matches(selector) : [document.body];
  const root = chosen[0];
  const within = (css) => (root ? [...(root.matches(css) ? [root] : []), ...root.querySelectorAll(css)] : []);
  return {
    title: document.title,
    text: selector ? chosen.map(visibleText).join('\n\n') : mainText(),
    ...(extractLinks && { links: within('a[href]').map(linkOf).filter(isWebLink) }),
    ...(extractTables && { tables: within('table').map(rowsOf).filter((rows) => rows.length > 0) }),
  };
}`;

export const presenceScript = (selector: string): string =>
  `(${MATCHES})(${JSON.stringify(selector)}).length > 0`;

/** Answers a `WebPageContent`. */
export function extractionScript({
  selector,
  extractLinks,
  extractTables,
}: WebReadRequest): string {
  // `JSON.stringify` leaves out an undefined selector, and the script then reads the whole body.
  const wanted = { selector: sanitizeSelector(selector), extractLinks, extractTables };
  return `(${EXTRACT})(${JSON.stringify(wanted)}, ${MATCHES})`;
}
