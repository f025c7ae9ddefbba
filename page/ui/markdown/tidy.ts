import type { ExtraProps } from 'react-markdown';
import { hostBehind } from '#bridge/rules/link-host.ts';
import { API_BASE } from '#page/service/address.ts';
import { widthOf } from '../format/text.ts';

type Element = NonNullable<ExtraProps['node']>;
type Node = Element['children'][number];
interface Parent {
  children: Node[];
}

/** An amount, a share, a count: ¥12,000.00, -3.5%, 38x, 1.2 万元. */
const FIGURE = /^[¥$€£]?\s?[-+−]?[¥$€£]?\d[\d,.]*\s?([%‰x倍天]|[万亿]?[元]?|[A-Za-z]{1,3})$/;

/** Cells up to this width stay on one line: clauses, dates, short sums. */
const WHOLE = 20;
/** And up to this one also where there is little room: states, names, units. */
const SHORT = 12;

/** A browser may take minutes to lay out a word without an end: dashes, a file written as letters. */
const PIECES_OF_WORDS = /[^\s\p{Script=Han}]{1,500}/gu;

/** What answers leave undone: figures that don't line up, and pictures that would tell who reads them. */
export function tidy() {
  return (tree: Parent): void => visit(tree);
}

const element = (
  tagName: string,
  properties = {},
  children: Element['children'] = [],
): Element => ({
  type: 'element',
  tagName,
  properties,
  children,
});

function visit(parent: Parent, inLink = false): void {
  parent.children = parent.children
    // Blanks count, so that these would be empty lines.
    .filter((node) => !('value' in node && node.value === '\n'))
    .flatMap((node) => (node.type === 'text' ? [...breakable(node.value)] : node));
  for (const [index, child] of parent.children.entries()) {
    if (child.type === 'element' && child.tagName === 'img') {
      if (!isOwnImage(child)) parent.children[index] = imageAsLink(child, inLink);
    } else if (child.type === 'element') {
      visit(child, inLink || child.tagName === 'a');
      if (child.tagName === 'a') sayHost(child);
      if (child.tagName === 'table') alignFigures(child);
      if (child.tagName === 'td') {
        const width = widthOf(textOf(child));
        child.properties['className'] = [
          width > WHOLE ? 'long' : width > SHORT ? 'whole' : 'whole short',
        ];
      }
    }
  }
}

/** A text whose lines may also end within its longest words. */
function* breakable(text: string): Generator<Node> {
  let start = 0;
  let end = 0;
  for (const { 0: piece, index } of text.matchAll(PIECES_OF_WORDS)) {
    if (index > 0 && index === end) {
      yield { type: 'text', value: text.slice(start, end) };
      yield element('wbr');
      start = end;
    }
    end = index + piece.length;
  }
  yield { type: 'text', value: text.slice(start) };
}

/** Fetching a picture tells its server what the address holds, without a press. Only the service may know. */
const isOwnImage = ({ properties: { src } }: Element): boolean =>
  /^data:image\//i.test(String(src)) || URL.parse(String(src))?.origin === new URL(API_BASE).origin;

function imageAsLink({ properties: { src, alt } }: Element, inLink: boolean): Node {
  const words: Node = { type: 'text', value: String(alt || src) };
  if (inLink) return words;
  const link = element('a', { href: src }, [words]);
  sayHost(link);
  return link;
}

/** Behind an address that isn't the link's own. */
function sayHost(link: Element): void {
  const host = hostBehind(textOf(link), link.properties['href'] ?? '');
  if (host) link.children.push({ type: 'text', value: `（${host}）` });
}

/** Columns made mostly of figures are set flush right, unless the text says otherwise. The first names the row. */
function alignFigures(table: Element): void {
  const [head, ...rows] = elements(table).flatMap(elements).map(elements);
  for (const [column, title] of (head ?? []).entries()) {
    if (column === 0 || title.properties['align']) continue;
    const cells = rows.flatMap((row) => row[column] ?? []);
    const words = cells.map(textOf).filter((word) => word && word !== '-' && word !== '—');
    const figures = words.filter((word) => FIGURE.test(word));
    if (figures.length * 2 <= words.length) continue;
    for (const cell of [title, ...cells]) cell.properties['align'] = 'right';
  }
}

/** A caret follows the last word while the text is still being written; tables and code have none. */
export function addCaret() {
  return (tree: Parent): void => {
    let last: Parent = tree;
    for (;;) {
      const child = last.children.findLast((node) => node.type === 'element');
      if (!child || !/^(ul|ol|li|p|h[1-6]|blockquote)$/.test(child.tagName)) break;
      last = child;
    }
    if (last !== tree) last.children.push(element('span', { className: ['caret'] }));
  };
}

const elements = (parent: Element): Element[] =>
  parent.children.filter((child) => child.type === 'element');

export const textOf = (node: Node): string =>
  'children' in node
    ? node.children.map(textOf).join('').trim()
    : 'value' in node
      ? node.value
      : '';
