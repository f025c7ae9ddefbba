/*
 * Turns a colour theme into the styles part of a workbook. The fonts, fills and borders are fixed
 * lists with a place for each kind of row, while number formats and cell looks are gathered as
 * cells ask for them. `placeOf` gives a cell the index to refer to and adds the look at its first
 * use; `toXml` writes what has been gathered up to then. So `toXml` has to run after the last
 * `placeOf`, and one style book has to serve all sheets of a workbook.
 */
import { escapeXml, FONT } from '../shared/text.ts';

const theme = (headerBg: string, altRowBg: string, border: string, totalBg: string) => ({
  headerBg,
  headerFont: 'FFFFFF',
  altRowBg,
  border,
  totalBg,
});
type Theme = ReturnType<typeof theme>;

export const THEMES = {
  default: theme('4472C4', 'F2F7FB', 'D9E2F3', 'E2EFDA'),
  finance: theme('1F4E79', 'F5F5F5', 'D6DCE4', 'E2EFDA'),
  legal: theme('2C3E50', 'F8F9FA', 'DEE2E6', 'FFF3CD'),
  kiv: theme('6366F1', 'F1F0FF', 'C7D2FE', 'ECFDF5'),
};

/** The least height of each kind of row, and its font size, with some more for bold type. */
export const ROWS = {
  header: { height: 28, signWidth: 11.5 },
  shaded: { height: 22, signWidth: 10 },
  plain: { height: 22, signWidth: 10 },
  totals: { height: 26, signWidth: 11.5 },
};
export type RowKind = keyof typeof ROWS;

/**
 * The order of the keys matters: a kind's position here picks its font, fill and border in
 * `toXml`. A kind that is added or moved in ROWS needs the same change in those three lists.
 */
const KINDS = Object.keys(ROWS) as RowKind[];
/** Ids below belong to Excel's own formats. */
const FIRST_FORMAT = 164;

const font = (size: number, bold: boolean, color = '') =>
  `<font>${bold ? '<b/>' : ''}<sz val="${size}"/>${color && `<color rgb="FF${color}"/>`}<name val="${FONT}"/></font>`;
const fill = (color: string) =>
  `<fill><patternFill patternType="solid"><fgColor rgb="FF${color}"/></patternFill></fill>`;
const line = (side: string, style: string, color: string) =>
  `<${side} style="${style}"><color rgb="FF${color}"/></${side}>`;
const border = (top: string, bottom: string) =>
  `<border><left/><right/>${top || '<top/>'}${bottom || '<bottom/>'}<diagonal/></border>`;

const list = (name: string, items: string[]): string =>
  `<${name} count="${items.length}">${items.join('')}</${name}>`;

/** Excel knows each look of a cell by its place in a list, which grows with the looks that are used. */
export function styleBook({ headerBg, headerFont, altRowBg, border: lines, totalBg }: Theme) {
  const formats: string[] = [];
  // Place 0 is the plain look of cells that name none, so the first look added gets place 1.
  const looks = ['<xf numFmtId="0" fontId="0" fillId="0" borderId="0" xfId="0"/>'];
  const places = new Map<string, number>();

  function add(kind: RowKind, format: string | undefined): number {
    if (format && !formats.includes(format)) formats.push(format);
    // The first format gets 164, the second 165, and `toXml` numbers them by the same positions.
    // Without a format the id is 0, Excel's General.
    const formatId = format ? FIRST_FORMAT + formats.indexOf(format) : 0;
    // Entry 0 of fonts and borders is the default, hence the 1. Fills have two fixed entries in
    // front, hence one more below: "shaded" is second in KINDS, so it takes font 2, border 2 and
    // fill 3, the `altRowBg` one.
    const own = KINDS.indexOf(kind) + 1;
    // Days and times are as wide as each other; at the right they would touch the next column's words.
    const isCentered = kind === 'header' || /^[yh[]/.test(format ?? '');
    const number = format === undefined ? '' : ' horizontal="right" indent="1"';
    const across = isCentered ? ' horizontal="center"' : number;
    const wraps = kind === 'totals' ? '' : ' wrapText="1"';
    looks.push(
      `<xf numFmtId="${formatId}" fontId="${own}" fillId="${own + 1}" borderId="${own}" xfId="0" applyNumberFormat="1" applyFont="1" applyFill="1" applyBorder="1" applyAlignment="1"><alignment${across} vertical="center"${wraps}/></xf>`,
    );
    return looks.length - 1;
  }

  return {
    /** Texts have no format. */
    placeOf(kind: RowKind, format?: string): number {
      // A text's key ends in "undefined", which keeps its look apart from those of numbers in the
      // same kind of row.
      const key = `${kind} ${format}`;
      const place = places.get(key) ?? add(kind, format);
      places.set(key, place);
      return place;
    },
    // The schema fixes the order of these elements, with `numFmts` first. Without formats that
    // entry is `false` and is filtered out, as an empty list has no place in the file.
    toXml: (): string =>
      [
        '<styleSheet xmlns="http://schemas.openxmlformats.org/spreadsheetml/2006/main">',
        formats.length > 0 &&
          list(
            'numFmts',
            formats.map(
              (code, at) =>
                `<numFmt numFmtId="${FIRST_FORMAT + at}" formatCode="${escapeXml(code)}"/>`,
            ),
          ),
        // The first font is the one whose digits column widths count.
        list('fonts', [
          '<font><sz val="11"/><name val="Calibri"/></font>',
          font(11, true, headerFont),
          font(10, false),
          font(10, false),
          font(11, true),
        ]),
        list('fills', [
          '<fill><patternFill patternType="none"/></fill>',
          '<fill><patternFill patternType="gray125"/></fill>',
          fill(headerBg),
          fill(altRowBg),
          '<fill><patternFill patternType="none"/></fill>',
          fill(totalBg),
        ]),
        list('borders', [
          border('', ''),
          border('', line('bottom', 'medium', headerBg)),
          border('', line('bottom', 'thin', lines)),
          border('', line('bottom', 'thin', lines)),
          border(line('top', 'double', headerBg), ''),
        ]),
        '<cellStyleXfs count="1"><xf numFmtId="0" fontId="0" fillId="0" borderId="0"/></cellStyleXfs>',
        list('cellXfs', looks),
        '<cellStyles count="1"><cellStyle name="Normal" xfId="0" builtinId="0"/></cellStyles>',
        '</styleSheet>',
      ]
        .filter(Boolean)
        .join(''),
  };
}
export type StyleBook = ReturnType<typeof styleBook>;
