/** What means the same in a letter as here. Everything else is looks, or serves the program. */
const KEPT =
  /^(P|H[1-6]|[UO]L|LI|TABLE|THEAD|TBODY|TFOOT|TR|TH|TD|BLOCKQUOTE|PRE|CODE|STRONG|B|EM|I|DEL|SU[BP]|BR|HR|A)$/;
const MAY_BE_EMPTY = /^(BR|HR|TH|TD)$/;

/** Letters show a table only by its lines. */
const TABLE_LINES = { border: '1', cellspacing: '0', cellpadding: '4' };

function attributesOf(element: HTMLElement): Record<string, string> {
  if (element.tagName === 'TABLE') return TABLE_LINES;
  const href = element.getAttribute('href') ?? '';
  const names = ['colspan', 'rowspan', 'start', 'value'];
  if (/^(https?|mailto):/i.test(href)) names.push('href');
  const kept = names.flatMap((name) => {
    const value = element.getAttribute(name);
    return value === null ? [] : [[name, value]];
  });
  const align = /^T[HD]$/.test(element.tagName) && getComputedStyle(element).textAlign;
  if (align === 'right' || align === 'center') kept.push(['align', align]);
  return Object.fromEntries(kept) as Record<string, string>;
}

/** Blanks and line breaks, as far as they are seen. */
function* cleanText(text: string, { parentElement: parent }: Node): Generator<Node> {
  if (parent?.closest('pre')) {
    yield new Text(text.replace(/\n$/, ''));
    return;
  }
  const counts = parent && getComputedStyle(parent).whiteSpace.startsWith('pre');
  for (const [index, line] of (counts ? text.split('\n') : [text]).entries()) {
    if (index > 0) yield document.createElement('br');
    if (line) yield new Text(counts ? line.replace(/ (?= )/g, '\u{A0}') : line);
  }
}

const isBlock = (node: Node): boolean =>
  /^(DIV|P|H[1-6]|[UO]L|LI|TABLE|BLOCKQUOTE|PRE|HR)$/.test(node.nodeName);

/** Only a picture that brings its own data is seen elsewhere. */
function cleanImage({ src, alt }: HTMLImageElement): Node {
  return src.startsWith('data:') ? Object.assign(new Image(), { src, alt }) : new Text(alt);
}

function* cleanElement(element: HTMLElement, range?: Range, inLine = false): Generator<Node> {
  const { display, userSelect } = getComputedStyle(element);
  if (display === 'none' || userSelect === 'none' || element.matches('.sr-only')) return;
  if (element instanceof HTMLInputElement) {
    if (element.type === 'checkbox') yield new Text(element.checked ? '☑' : '☐');
    return;
  }
  // A chip in a sentence may be a small grid of its own.
  const inline = inLine || /^(inline|contents)/.test(display);
  if (element instanceof HTMLImageElement) {
    yield cleanImage(element);
    return;
  }
  const parts = [...element.childNodes].flatMap((child) => [...clean(child, range, inline)]);
  const kept = KEPT.test(element.tagName);
  if (parts.length === 0 && !MAY_BE_EMPTY.test(element.tagName)) return;
  if (!kept && (inline || parts.some(isBlock))) {
    yield* parts;
    return;
  }
  const copy = document.createElement(kept ? element.tagName : 'div');
  for (const [name, value] of Object.entries(attributesOf(element))) copy.setAttribute(name, value);
  copy.append(...parts);
  yield copy;
}

/** What stands in a part of the page, or in a range of it, without the program's colours and controls. */
export function* clean(node: Node, range?: Range, inLine = false): Generator<Node> {
  if (range && !range.intersectsNode(node)) return;
  if (node instanceof Text) {
    const end = node === range?.endContainer ? range.endOffset : node.length;
    const start = node === range?.startContainer ? range.startOffset : 0;
    yield* cleanText(node.data.slice(start, end), node);
  } else if (node instanceof HTMLElement) yield* cleanElement(node, range, inLine);
}
