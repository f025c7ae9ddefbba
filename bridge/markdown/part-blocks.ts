const FENCE = /^ {0,3}(`{3,}|~{3,})/;

const KINDS = {
  blank: /^\s*$/,
  item: /^ {0,3}([-*+]|\d{1,3}[.)])\s/,
  inner: /^\s/,
  quote: /^>/,
  row: /^\|/,
  note: /^\[\^[^\]]+\]:/,
  text: /^/,
};
type Kind = keyof typeof KINDS;

const kindOf = (line: string): Kind =>
  (Object.keys(KINDS) as Kind[]).find((kind) => KINDS[kind].test(line))!;

/** Without a blank line, the second would be read as part of the first, or as its last table row. */
const mustPart = (above: Kind, kind: Kind): boolean => {
  if (above === 'blank' || above === kind) return false;
  if (above === 'text') return kind === 'item' || kind === 'note';
  return kind === 'text' || kind === 'row';
};

/** "[法]: https://…" and "[^1]: 注", which are used by name elsewhere in the text. */
export const DEFINITION = /^ {0,3}\[(\^[^\]]+|[^\]]+(?=\]:\s*(?:[a-z]+:|[</#])))\]:/i;
/** Under a letter it serves the text only. A number or a Chinese word is meant to be read: "[1]: https://…". */
const SERVES_ONLY = /^ {0,3}\[[\^a-z]/i;
/** Also within a list or a quote, which would be empty. */
const LIKE_DEFINITION = /^\s*(?:>\s*|(?:[-*+]|\d{1,3}[.)])\s+)?(?=\[[^\]]*\]:)/;

/** Lines whose first sign is a character, with what stands before it. */
const CHARACTERS = [
  // A line to sign on divides nothing.
  /^\s*(?=_{3,}\s*$)/,
  // "+ 5%" is a rise, and no item.
  /^\s*(?=\+\s+[¥￥$]?\d)/,
  // "> 100 万元" and "- >=5 年" compare, "> 2026年起" and "> 1. 合同" quote.
  /^\s*(?:(?:[-*+]|\d{1,3}[.)])\s+)?(?=>(?:=|\s*[¥￥$]?(?!\d{4}\s*[年-]|\d+[.、)）](?!\d))\d))/,
];

const keepSign = (line: string): string => {
  // "[注]: 含税" is no address.
  const isHidden = DEFINITION.test(line) && SERVES_ONLY.test(line);
  const patterns = isHidden ? [] : [LIKE_DEFINITION, ...CHARACTERS];
  for (const pattern of patterns) {
    const before = pattern.exec(line)?.[0];
    if (before !== undefined) return `${before}\\${line.slice(before.length)}`;
  }
  return line;
};

/** Only the name and its address: with "第八十七条" behind them, the line would be a text. */
export const addressLine = (definition: string): string =>
  definition.replace(/(\]:\s*\S+)\s.*/, '$1');

/** The lines that name an address and are also shown. */
export const shownDefinitions = (markdown: string): string[] =>
  markdown
    .split(/\r?\n/)
    .filter((line) => DEFINITION.test(line) && !SERVES_ONLY.test(line))
    .map(addressLine);

/** Letters end a list, a quote or a table by a line break alone: "附件：⏎1. 合同⏎此致⏎敬礼". */
export function partBlocks(markdown: string): string {
  let fence = '';
  let above: Kind = 'blank';
  let inList = false;
  const lines: string[] = [];
  for (const written of markdown.split(/\r?\n/)) {
    const line: string = fence || above === 'quote' ? written : keepSign(written);
    const mark = FENCE.exec(line)?.[1] ?? '';
    let kind = fence || mark ? 'blank' : kindOf(line);
    if (kind === 'inner' && !inList) kind = 'text';
    inList = kind === 'item' || (inList && (kind === 'inner' || kind === 'blank'));
    if (mustPart(above, kind)) lines.push('');
    if (!fence) fence = mark;
    else if (mark.startsWith(fence)) fence = '';
    lines.push(line);
    above = kind;
  }
  return lines.join('\n');
}
