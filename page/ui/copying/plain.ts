const PARAGRAPH = /^(P|H[1-6]|[UO]L|TABLE|BLOCKQUOTE|PRE|HR)$/;
const LINE = /^(DIV|LI|TR)$/;

/** Lines between a block and its neighbours. */
function linesAround(element: Element): number {
  // What an item begins with stands beside its number.
  if (element.parentElement?.tagName === 'LI' && !element.previousSibling) return 0;
  if (PARAGRAPH.test(element.tagName)) return element.parentElement?.closest('li') ? 1 : 2;
  return LINE.test(element.tagName) ? 1 : 0;
}

function markerOf(item: Element): string {
  const list = item.parentElement!;
  let indent = '';
  for (let outer = list.closest('li'); outer; outer = outer.parentElement!.closest('li')) {
    indent += '  ';
  }
  if (list.tagName !== 'OL') return `${indent}• `;
  const place = [...list.children].indexOf(item) + Number(list.getAttribute('start') ?? 1);
  return `${indent}${item.getAttribute('value') ?? place}. `;
}

/** A cleaned part of the page for places that take only text: numbers of lists are part of it. */
export function plainOf(root: ParentNode & Node): string {
  let text = '';
  let lines = 0;
  const put = (more: string): void => {
    if (text) text += '\n'.repeat(lines);
    lines = 0;
    text += more;
  };
  const visit = (node: Node): void => {
    if (node instanceof Text) put(node.data.replaceAll('\u{A0}', ' '));
    if (!(node instanceof Element)) return;
    const around = linesAround(node);
    lines = Math.max(lines, around);
    if (node.tagName === 'BR') put(node.closest('td') ? ' ' : '\n');
    if (node.tagName === 'LI') put(markerOf(node));
    if (/^T[HD]$/.test(node.tagName) && node.previousElementSibling) put('\t');
    for (const child of node.childNodes) visit(child);
    lines = Math.max(lines, around);
  };
  for (const child of root.childNodes) visit(child);
  return text;
}
