import type { Style } from 'exceljs';
import { FONT } from '../shared/text.ts';

const theme = (headerBg: string, altRowBg: string, border: string, totalBg: string) => ({
  headerBg,
  headerFont: 'FFFFFF',
  altRowBg,
  border,
  totalBg,
});

export const THEMES = {
  default: theme('4472C4', 'F2F7FB', 'D9E2F3', 'E2EFDA'),
  finance: theme('1F4E79', 'F5F5F5', 'D6DCE4', 'E2EFDA'),
  legal: theme('2C3E50', 'F8F9FA', 'DEE2E6', 'FFF3CD'),
  kiv: theme('6366F1', 'F1F0FF', 'C7D2FE', 'ECFDF5'),
};

type CellStyle = Partial<Style>;

/** The look of one kind of row. Its cells share these records, which lets the writer look each up only once. */
export interface RowStyle {
  /** The least; a row grows with its text. */
  height: number;
  /** Font size, with some more for bold type. */
  signWidth: number;
  text: CellStyle;
  number: CellStyle;
  amount: CellStyle;
}

const opaque = (rgb: string) => ({ argb: `FF${rgb}` });
const solid = (rgb: string) =>
  ({ type: 'pattern', pattern: 'solid', fgColor: opaque(rgb) }) as const;

function rowStyle(height: number, signWidth: number, text: CellStyle): RowStyle {
  const number: CellStyle = { ...text, alignment: { ...text.alignment, horizontal: 'right' } };
  return { height, signWidth, text, number, amount: { ...number, numFmt: '#,##0.00' } };
}

export function rowStyles({
  headerBg,
  headerFont,
  altRowBg,
  border,
  totalBg,
}: ReturnType<typeof theme>) {
  const header: CellStyle = {
    font: { name: FONT, size: 11, bold: true, color: opaque(headerFont) },
    fill: solid(headerBg),
    alignment: { horizontal: 'center', vertical: 'middle', wrapText: true },
    border: { bottom: { style: 'medium', color: opaque(headerBg) } },
  };
  const data: CellStyle = {
    font: { name: FONT, size: 10 },
    alignment: { vertical: 'middle', wrapText: true },
    border: { bottom: { style: 'thin', color: opaque(border) } },
  };
  return {
    header: { height: 28, signWidth: 11.5, text: header, number: header, amount: header },
    shaded: rowStyle(22, 10, { ...data, fill: solid(altRowBg) }),
    plain: rowStyle(22, 10, data),
    totals: rowStyle(26, 11.5, {
      font: { name: FONT, size: 11, bold: true },
      fill: solid(totalBg),
      alignment: { vertical: 'middle' },
      border: { top: { style: 'double', color: opaque(headerBg) } },
    }),
  } satisfies Record<string, RowStyle>;
}
export type RowStyles = ReturnType<typeof rowStyles>;
