/** Experts write their sums as for a printer: `$\frac{税额}{收入} \times 100\%$`. People read 税额 / 收入 × 100%. */

const SIGNS: Readonly<Record<string, string>> = {
  times: '×',
  div: '÷',
  cdot: '·',
  pm: '±',
  approx: '≈',
  le: '≤',
  leq: '≤',
  ge: '≥',
  geq: '≥',
  ne: '≠',
  neq: '≠',
  sum: '∑',
  Delta: 'Δ',
  quad: ' ',
  left: '',
  right: '',
};

const WORDS = /\\(?:text|mathrm|mathbf)\s?\{([^{}]*)\}/g;
const FRACTION = /\\[dt]?frac\s?\{([^{}]*)\}\s?\{([^{}]*)\}/g;
const ROOT = /\\sqrt\s?\{([^{}]*)\}/g;
const COMMAND = /\\([A-Za-z]+)/g;
/** Between blanks it is no folder: `D:\项目\pm`. */
const ALONE = /(?<=\s)\\(?=[A-Za-z]+[\s\d])/;
/** `$r=0.05%$` and `$P_0$`. An amount begins with a digit, and a cell's address goes on: `$A$1`. */
const SHORT =
  /(?<!\w)\$([A-Za-z](?:_\{?\w{1,4}\}?)?|[A-Za-z][^$\n\\，。；=<>≤≥≈]*[=<>≤≥≈][^$\n\\，。；]*)\$(?!\w)/g;
const BLOCK = /\$\$([^$]+)\$\$/g;

const grouped = (part: string): string =>
  /[+\-−×÷/]/.test(part.trim()) ? `(${part.trim()})` : part.trim();

const signsIn = (text: string): string =>
  text
    .replace(COMMAND, (whole, name: string) => (Object.hasOwn(SIGNS, name) ? SIGNS[name]! : whole))
    .replace(/([\^_])\{([^{}]*)\}/g, '$1$2');

/** A dollar sign before an amount has no partner behind a command. */
function withoutDollars(text: string): string {
  const [first = '', ...rest] = text.split('$');
  let read = first;
  for (let at = 0; at < rest.length; at += 1) {
    const isFormula = at + 1 < rest.length && /\\[A-Za-z]/.test(rest[at]!);
    read += isFormula ? signsIn(rest[at]!) + rest[(at += 1)]! : `$${rest[at]}`;
  }
  return read;
}

/** A formula as a line of text. Amounts in dollars and paths with a "\" stay what they are. */
export function readFormulas(text: string): string {
  if (!/[\\$]/.test(text)) return text;
  const read = withoutDollars(
    text
      .replace(BLOCK, (_, block: string) => signsIn(block.trim()))
      .replace(SHORT, (_, formula: string) => signsIn(formula)),
  )
    .replace(WORDS, '$1')
    .replace(ROOT, '√($1)')
    .replace(
      FRACTION,
      (_, above: string, below: string) => `${grouped(above)} / ${grouped(below)}`,
    );
  return ALONE.test(read) ? signsIn(read) : read;
}
