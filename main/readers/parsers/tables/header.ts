/** A header stands within so many rows that hold a value. */
export const HEADER_SEARCH = 30;

const FIGURE = /^[-+¥￥$(（]*\d[\d,.]*[%)）]?$|^\d{4}[-/]\d\d?[-/]\d/;
/** "（元）" below "金额". */
const UNIT = /^([（(].*[)）]|[万亿]?元|%)$/;
/** "单位：华信公司" is said about a table, and names no column of it. */
const REMARK = /：/;

const isFilled = (cell = ''): boolean => cell.trim() !== '';
const filled = (row: string[]): number => row.filter(isFilled).length;
export const isFigure = (cell: string): boolean => FIGURE.test(cell);
const hasFigure = (row: string[]): boolean => row.some(isFigure);

/** The columns that most of the rows fill. A remark here and there makes none, and titles and footnotes don't count. */
function columnsOf(all: string[][]): number[] {
  const wide = all.filter((row) => filled(row) > 2);
  const rows = wide.length > 1 ? wide : all;
  const width = rows.reduce((most, row) => Math.max(most, row.length), 0);
  return Array.from({ length: width }, (_, at) => at).filter(
    (at) => rows.filter((row) => isFilled(row[at])).length * 2 > rows.length,
  );
}

/** Figures may name columns too, as the days of a month do, below names that are merged over both lines. */
const canBeSecond = (row: string[], first: string[]): boolean =>
  !hasFigure(row) || row.some((cell, at) => isFilled(cell) && cell === first[at]);

/** Of a header in two lines, the second holds the names of its parts, or units; what the first merges is repeated. */
function isSecondLine(row: string[], first: string[]): boolean {
  if (!canBeSecond(row, first)) return false;
  const own = row.filter((cell, at) => isFilled(cell) && cell !== first[at]);
  return own.length > 0 && (own.length < filled(row) || own.every((cell) => UNIT.test(cell)));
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
    if (UNIT.test(below)) return above + below;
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

/** The first row, or pair of rows, in which every column of the table has a name. */
export function findHeader(rows: string[][]): Header {
  const single = (at: number): Header => ({ names: rows[at] ?? [], at });
  let fullest: number | undefined;
  const most = (): string[] => rows[fullest ?? -1] ?? [];
  for (const [at, row] of rows.entries()) {
    if (row.some((cell) => REMARK.test(cell))) continue;
    const [next, ...others] = rows.slice(at + 1);
    const isNamed = (names: string[], below: string[][]): boolean =>
      below.length > 0 && columnsOf(below).every((column) => isFilled(names[column]));
    const pair = { names: joined(row, next ?? []), at: at + 1 };
    if (next && isNamed(row, [next, ...others])) {
      // Below a header that lacks one name, the first row of data may have all its cells.
      if (hasFigure(row) && !hasFigure(most()) && filled(most()) > 1) break;
      return isSecondLine(next, row) ? pair : single(at);
    }
    if (next && filled(row) > 1 && canBeSecond(next, row) && isNamed(pair.names, others))
      return pair;
    // An empty form ends with its header.
    const isForm = !next && !hasFigure(row) && filled(row) > 2;
    if ((next || isForm) && filled(row) > filled(most())) fullest = at;
  }
  return single(fullest ?? 0);
}
