import type { Cell, Row } from '../content.ts';

/** A header stands within so many rows that hold a value. */
export const HEADER_SEARCH = 30;

const FIGURE = /^[-+¥￥$(（]*\d[\d,.]*[%)）]?$|^\d{4}[-/]\d\d?[-/]\d/;
const DATE = /^\d{4}[-/.]\d\d?[-/.]\d/;
const YEAR = /^(19|20)\d\d年?$/;
/** "（元）" below "金额". */
const UNIT = /^([（(].*[)）]|[万亿]?元|%)$/;
/** Below a year or a date, 千港元 and "HK$'000" are units too. Elsewhere a column may list currencies. */
const isUnit = (cell: string, above = ''): boolean =>
  UNIT.test(cell) || (/\d{4}/.test(above) && /^\D*([元圓币幣$]|HKD|RMB)(.000)?$/.test(cell));
/** A date, a unit, or "客户：远航", also in two cells. "您的姓名：" and "金额（单位：元）" name columns. */
const REMARK =
  /(?<=^|\t)((19|20)\d\d *[年./-][\d年月日度季至 ./~-]*|[（(][^\t]*[)）]|[^\t（(]*[^\d\t（(][:：]( *\t)?[^\t:：]+)(?=\t|$)/g;

export const isFilled = (cell: Cell = ''): boolean =>
  typeof cell === 'number' || cell.trim() !== '';
export const filledIn = (row: Cell[]): number => row.filter(isFilled).length;
/** Dashes and "/" are nothing yet. */
export const isSaid = (cell = ''): boolean => /[^\p{Pd}−/\s]/u.test(cell);
export const isFigure = (cell: string): boolean => FIGURE.test(cell);

/** Nothing but "报销人：张三", also in two cells, and dates. "问题1：" asks, and "8:30" is a time. */
export const isForm = (row: string[]): boolean =>
  row.some((cell) => /[:：]/.test(cell)) &&
  row
    .filter(isFilled)
    .every(
      (cell, at, cells) =>
        /^[^\d:：]+[:：]|^(19|20)\d\d[年./-]/.test(cell) || /[:：]\s*$/.test(cells[at - 1] ?? ''),
    );

/** Years name columns, and so do dates above amounts. Behind "日期：" or 到期日 a date is a value, and behind 日期 one alone. */
function isNameFigure(row: string[], column: number, below: string[][]): boolean {
  const cell = row[column]!;
  if (!DATE.test(cell)) return YEAR.test(cell);
  const dates = [...row.keys()].filter((at) => DATE.test(row[at]!));
  // A new firm has no amounts of the year before. But from one date to another, a form tells a time.
  const isTime = dates.length === 2 && row[dates[0]!]! < row[dates[1]!]!;
  const [next = ''] = [column, ...(isTime ? [] : dates)].flatMap(
    (at) => below.find((other) => isSaid(other[at]))?.[at] ?? [],
  );
  const label = DATE.test(row[column + 1] ?? '') ? /([:：]|.日期?)$/ : /([:：日期间]|date)$/i;
  return isFigure(next) && !DATE.test(next) && !label.test(row[column - 1] ?? '');
}

/** Of other figures, only what counts up names columns, as the days of a month do. */
export function holdsData(row: string[], below: string[][]): boolean {
  if (!row.some(isFigure)) return false;
  const records = isSecondLine(below, row) ? below.slice(1) : below;
  const numberIn = (figure: string): number => Number(figure.replaceAll(/\D/g, ''));
  const numbers = row.filter(isFigure).map(numberIn);
  return row.some(
    (cell, at) =>
      isFigure(cell) &&
      !numbers.some((other) => Math.abs(numberIn(cell) - other) === 1) &&
      !isNameFigure(row, at, records),
  );
}

/** Says something about the table: a title, with its date or unit beside it, or remarks in a row that is otherwise empty. */
function isRemark(row: string[], width: number, below: string[][]): boolean {
  const text = row.join('\t');
  const names = filledIn(text.replaceAll(REMARK, '').split('\t'));
  const parts = names + (text.match(REMARK)?.length ?? 0);
  const isSparse = filledIn(row) < width && parts <= Math.max(width / 2, names + 1);
  return names < 2 && (isSparse || holdsData(row, below) || /[单單]位[:：] *[^\t ]/.test(text));
}

/** The second line holds units, or the parts of what the first merges, which leaves gaps there. A first cell alone names a group. */
function isSecondLine(rows: string[][], first: string[], isMerged = false): boolean {
  const [row = []] = rows;
  const own = [...row.keys()].filter((at) => isFilled(row[at]) && row[at] !== first[at]);
  const isGap = (at: number): boolean => at < row.length && !isFilled(first[at]);
  const isBelow =
    isMerged ||
    own.every((at) => isUnit(row[at]!, first[at])) ||
    (filledIn(row.slice(1)) > 0 &&
      own[0] !== first.findIndex(isFilled) &&
      own.some(isGap) &&
      own.every((at) => isGap(at) || isGap(at + 1)));
  return own.length > 0 && isBelow && !holdsData(row, rows.slice(1));
}

/** The lower name; with the upper one before it where it is a unit, or where another column has the same. */
function joined(upper: string[], lower: string[]): string[] {
  const length = Math.max(upper.length, lower.length);
  let group = '';
  const names = Array.from({ length }, (_, at) => {
    const above = upper[at]?.trim() ?? '';
    const below = lower[at]?.trim() ?? '';
    group = above || (below ? group : '');
    return { above: group, below: below || above };
  });
  return names.map(({ above, below }, at) => {
    if (above === below || !above) return below;
    if (isUnit(below, upper[at])) return above + below;
    return names.some((other, place) => place !== at && other.below === below)
      ? `${above}-${below}`
      : below;
  });
}

export interface Header {
  names: string[];
  /** Its last row. What stands above it is a title. */
  at: number;
}

/** The names that stand above figures, as the words of a record rarely do. */
export function namesOfFigures({ names, at }: Header, rows: string[][]): string[] {
  const below = rows.slice(at + 1);
  return names.filter((name, column) => {
    if (!isSaid(name) || (isFigure(name) && !isNameFigure(names, column, below))) return false;
    const cells = below.flatMap((row) => row[column]?.trim() || []);
    return cells.filter(isFigure).length * 2 > cells.length;
  });
}

/** Below a form, the next row that can be a header. A survey's questions look like a form, but no figure follows a colon. */
function belowForm(
  rows: string[][],
  start: number,
  isHeader: (row: string[], at: number) => boolean,
): number {
  if (!isForm(rows[start] ?? [])) return start;
  const at = rows.findIndex((row, place) => place > start && !isForm(row) && isHeader(row, place));
  const isBelow =
    at > 0 &&
    rows.slice(start, at).some((row) => row.some((cell) => /\d[^:：]*$/.test(cell))) &&
    !holdsData(rows[at]!, rows.slice(at + 1)) &&
    namesOfFigures({ names: rows[at]!, at }, rows).length > 0;
  return isBelow ? at : start;
}

/** The first row that can be one. In doubt it is the very first, or a record would be taken for names. */
export function findHeader(
  rows: string[][],
  sheet: Pick<Row, 'isMerged' | 'isWide'>[] = [],
): Header {
  const isMerged = (at: number): boolean => sheet[at]?.isMerged === true;
  const width = Math.max(...rows.map(filledIn));
  /** A title, whatever stands beside it, leaves most columns without a name; the row below names those of figures too. */
  const isTitle = (row: string[], at: number): boolean => {
    const [next = [], ...below] = rows.slice(at + 1);
    return (
      filledIn(row) * 2 <= filledIn(next) &&
      !holdsData(next, below) &&
      !isSecondLine([next, ...below], row, isMerged(at + 1)) &&
      namesOfFigures({ names: next, at: at + 1 }, rows).length > 0
    );
  };
  const isHeader = (row: string[], at: number): boolean =>
    !isRemark(row, width, rows.slice(at + 1)) && !isTitle(row, at);
  const start = belowForm(rows, rows.findIndex(isHeader), isHeader);
  const below = rows.slice(start + 1).map(filledIn);
  // A remark beside a list of one column is no header. That of an empty form is.
  const isTable =
    below.length > 0
      ? below.filter((cells) => cells > 1).length * 2 >= below.length ||
        namesOfFigures({ names: rows[start] ?? [], at: start }, rows).length > 0
      : width > 2;
  const [top = []] = rows;
  // Above two columns of words, a name beside a column without one looks like a title.
  const isName =
    width === 2 &&
    (top.length === 2 || sheet[0]?.isWide === false) &&
    filledIn(top) === 1 &&
    !/[:：]./.test(top.join('')) &&
    !rows.some((row) => row.some(isFigure));
  const at =
    start < 0 || !isTable || isName || holdsData(rows[start]!, rows.slice(start + 1)) ? 0 : start;
  const [first = [], ...others] = rows.slice(at);
  return isSecondLine(others, first, isMerged(at + 1))
    ? { names: joined(first, others[0]!), at: at + 1 }
    : { names: first, at };
}
