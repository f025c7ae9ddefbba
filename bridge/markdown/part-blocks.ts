const FENCE = /^ {0,3}(`{3,}|~{3,})/;

const KINDS = {
  blank: /^\s*$/,
  item: /^ {0,3}([-*+]|\d{1,3}[.)])\s/,
  inner: /^\s/,
  quote: /^>/,
  row: /^\|/,
  text: /^/,
};
type Kind = keyof typeof KINDS;

const kindOf = (line: string): Kind =>
  (Object.keys(KINDS) as Kind[]).find((kind) => KINDS[kind].test(line))!;

/** Without a blank line, the second would be read as part of the first, or as its last table row. */
const mustPart = (above: Kind, kind: Kind): boolean =>
  kind === 'text' ? above !== 'text' && above !== 'blank' : kind === 'item' && above === 'text';

/** Letters end a list, a quote or a table by a line break alone: "附件：⏎1. 合同⏎此致⏎敬礼". */
export function partBlocks(markdown: string): string {
  let fence = '';
  let above: Kind = 'blank';
  let inList = false;
  const lines: string[] = [];
  for (const line of markdown.split(/\r?\n/)) {
    const mark = FENCE.exec(line)?.[1] ?? '';
    let kind = fence || mark ? 'blank' : kindOf(line);
    if (kind === 'inner' && !inList) kind = 'text';
    inList = kind === 'item' || (inList && (kind === 'inner' || kind === 'blank'));
    if (mustPart(above, kind)) lines.push('');
    if (!fence) fence = mark;
    else if (mark.startsWith(fence)) fence = '';
    // A line to sign on divides nothing.
    lines.push(!fence && /^\s*_{3,}\s*$/.test(line) ? `\\${line.trim()}` : line);
    above = kind;
  }
  return lines.join('\n');
}
