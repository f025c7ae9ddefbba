/*
 * Draws a shareholding chart as a list of boxes and texts placed by arithmetic, then renders it as
 * SVG or PNG for download. The holders are validated and their names wrapped first, since the
 * longest name sets the height of the top row and so every position beneath it. Coordinates run
 * downwards from the holders' plates through a horizontal bus to the company's plate.
 */
import { download, loadPainter } from '#local-service/files/download.ts';
import {
  textWidth,
  wrap,
  type Mark,
  type Size,
  type Tone,
} from '#local-service/files/slides/marks.ts';
import { toSvg } from '#local-service/files/slides/svg.ts';
import { HttpError, textOf } from '#local-service/http/routes.ts';
import { figureOf } from '../fields.ts';

const TYPES = new Map([
  ['natural', '自然人'],
  ['company', '公司'],
  ['fund', '基金'],
]);
const MOST_SHAREHOLDERS = 50;
const COLUMN = 280;
const MARGIN = 48;

/**
 * Takes a fraction, not a percentage. Rounding to four decimals and back to a number hides
 * floating-point residue: 0.07 * 100 gives 7.000000000000001, printed as 7%.
 */
const percent = (ratio: number) => `${Number((ratio * 100).toFixed(4))}%`;

const box = (x: number, y: number, width: number, height: number, tone: Tone): Mark => ({
  kind: 'box',
  x,
  y,
  width,
  height,
  tone,
});

const label = (middle: number, y: number, text: string, size: number, tone: Tone): Mark => {
  const width = textWidth(text, size);
  return { kind: 'text', x: middle - width / 2, y, width, lines: [text], size, leading: 32, tone };
};

/** A framed name, centred on `middle`. */
const plate = (
  middle: number,
  y: number,
  width: number,
  height: number,
  lines: string[],
  frame: Tone,
) => [
  box(middle - width / 2, y, width, height, frame),
  box(middle - width / 2 + 2, y + 2, width - 4, height - 4, 'field'),
  ...lines.map((line, index) => label(middle, y + 16 + index * 32, line, 22, 'fg')),
];

/**
 * A null entry or a blank name still gets a plate, under a placeholder name. Names are cut to 60
 * characters before wrapping, which bounds the height of the plates.
 */
function readShareholders(sent: unknown) {
  if (!Array.isArray(sent) || sent.length === 0) throw new HttpError(422, '请至少添加一名股东');
  if (sent.length > MOST_SHAREHOLDERS)
    throw new HttpError(422, `一张图最多列示 ${MOST_SHAREHOLDERS} 名股东`);
  return (sent as (Record<string, unknown> | null)[]).map((holder) => ({
    name: wrap(textOf(holder?.['name']).trim().slice(0, 60) || '未命名股东', COLUMN - 72, 22),
    ratio: figureOf(holder?.['ratio']),
    type: TYPES.get(textOf(holder?.['type'])) ?? '',
  }));
}

/** The shareholders in a row above the company, each joined to it with its holding. */
export async function equityChart(company: string, body: Record<string, unknown>) {
  const holders = readShareholders(body['shareholders']);
  const name = wrap(textOf(body['company_name']) || company, 480, 22);
  const width = Math.max(4, holders.length) * COLUMN + 2 * MARGIN;
  // Centres the row whatever its length. Two holders get the minimum width of 4 * 280 + 96 = 1216
  // and stand at 608 ± 140, that is at 468 and 748.
  const middleOf = (index: number) => width / 2 + (index - (holders.length - 1) / 2) * COLUMN;
  const plateHeight = Math.max(...holders.map((holder) => holder.name.length)) * 32 + 60;
  const foot = MARGIN + plateHeight;
  const bus = foot + 88;
  const bottom = bus + 56 + name.length * 32 + 32;
  const total = holders.reduce((sum, { ratio }) => sum + ratio, 0);

  const marks = [
    ...holders.flatMap((holder, index) => [
      ...plate(middleOf(index), MARGIN, COLUMN - 32, plateHeight, holder.name, 'line'),
      label(middleOf(index), foot - 42, holder.type, 18, 'muted'),
      box(middleOf(index) - 1, foot, 2, bus - foot, 'faint'),
      label(
        middleOf(index) + 12 + textWidth(percent(holder.ratio), 22) / 2,
        foot + 28,
        percent(holder.ratio),
        22,
        'accent',
      ),
    ]),
    box(middleOf(0) - 1, bus, (holders.length - 1) * COLUMN + 2, 2, 'faint'),
    box(width / 2 - 1, bus, 2, 56, 'faint'),
    ...plate(width / 2, bus + 56, 544, bottom - bus - 56, name, 'accent'),
    label(width / 2, bottom + 16, `持股比例合计 ${percent(total)}`, 18, 'muted'),
  ];
  const size: Size = [width, bottom + 32 + MARGIN];
  // Any fmt other than png yields SVG, and the painter is loaded only when a PNG is asked for.
  if (body['fmt'] !== 'png') return download('equity.svg', toSvg(marks, 'light', size));
  return download('equity.png', (await loadPainter()).toPng(marks, 'light', size));
}
