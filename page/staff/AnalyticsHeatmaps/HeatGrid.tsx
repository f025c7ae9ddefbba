/*
 * Draws a grid of coloured cells with a readout line and a colour scale below it. The caller's row
 * and column names set the layout, and cells are looked up by that pair of names, so the data may
 * come in any order and with gaps. Pointing at a cell stores its names, from which the highlight
 * and the readout are worked out on each render. The drawn grid is hidden from screen readers,
 * which get a plain table instead.
 */
import { Fragment, useState } from 'react';
import { cx } from '#page/ui/look/cx.ts';
import { formatFixed } from '#page/ui/format/index.ts';
import { interpolateHsl, parseHslTriplet } from './heat-color.ts';

export interface HeatCell {
  row: string;
  col: string;
  value: number;
  /** Shown in place of the value. */
  label?: string;
  /** Where its own scale ends, when it counts something else than the others. */
  max?: number;
}

interface HeatGridProps {
  data: HeatCell[];
  rows: string[];
  cols: string[];
  /** Hue, saturation and lightness at `min` and at `max`. */
  colorLow?: string;
  colorHigh?: string;
  /**
   * The scale for cells without a `max` of their own. `min` holds for all cells.
   */
  min?: number;
  max?: number;
  /** In pixels. */
  cellSize?: number;
}

/** From here on the text is white. A dark ground keeps it readable on the greens and yellows. */
const HOT = 0.55;
const HOT_TEXT = 'rounded-small bg-window/60 px-1.5 text-[white]';

/** Figures in rows and columns, each on the colour of its size. */
export function HeatGrid({ data, rows, cols, min = 0, max = 5, ...props }: HeatGridProps) {
  const { colorLow = '210 70% 90%', colorHigh = '0 85% 50%', cellSize = 48 } = props;
  // Keeps the names and not the cell, so the readout follows when new data arrives under the
  // pointer.
  const [pointed, setPointed] = useState<{ row: string; col: string }>();
  // With duplicates the first match wins; a gap gives undefined.
  const find = (row: string, col: string) =>
    data.find((cell) => cell.row === row && cell.col === col);
  // With the default colours a share of 0.5 gives hsl(105, 78%, 70%). Shares outside 0 to 1 take
  // the colour of the nearer end.
  const colorAt = (share: number) =>
    interpolateHsl(parseHslTriplet(colorLow), parseHslTriplet(colorHigh), share);
  // Once any cell has its own end, the numbers `min` and `max` no longer fit every cell, so the
  // scale is labelled low and high instead.
  const hasScales = data.some((cell) => cell.max !== undefined);
  const marked = pointed && find(pointed.row, pointed.col);

  function drawCell(row: string, col: string) {
    // A gap is drawn like a value of 0 but without text. A real 0 is blank too, unless it brings a
    // label.
    const cell = find(row, col);
    const { value = 0, label = '' } = cell ?? {};
    const end = cell?.max ?? max;
    // A value of 4.2 between 0 and 5 gives 0.84, which is past `HOT` and so gets white text. A
    // scale without length takes the middle colour, which avoids dividing by zero.
    const share = end > min ? (value - min) / (end - min) : 0.5;
    // The highlight first checks that there is a cell: over a gap both `cell` and `marked` are
    // undefined, and comparing them alone would ring every gap at once.
    return (
      <div
        key={col}
        title={`${row} × ${col}: ${label || value}`}
        onMouseEnter={() => setPointed({ row, col })}
        onMouseLeave={() => setPointed(undefined)}
        style={{ backgroundColor: colorAt(share) }}
        className={cx(
          'grid place-items-center rounded-small font-strong transition',
          cell && cell === marked && 'scale-105 ring-2 ring-fg',
        )}
      >
        <span className={share > HOT ? HOT_TEXT : 'text-window'}>
          {label || (value > 0 && formatFixed(value, 1))}
        </span>
      </div>
    );
  }

  return (
    <div className="relative w-fit text-caption tabular-nums">
      <div
        aria-hidden
        className="grid gap-0.5"
        style={{
          gridTemplate: `28px repeat(${rows.length}, ${cellSize}px) / 80px repeat(${cols.length}, ${cellSize}px)`,
        }}
      >
        <span />
        {cols.map((col) => (
          <span key={col} className="self-center truncate text-center text-muted">
            {col}
          </span>
        ))}
        {rows.map((row) => (
          <Fragment key={row}>
            <span className="self-center truncate pr-2 text-right text-muted">{row}</span>
            {cols.map((col) => drawCell(row, col))}
          </Fragment>
        ))}
      </div>
      <div aria-hidden className="mt-2 w-0 min-w-full space-y-1 pl-20">
        <p className="h-4 truncate">
          {marked && `${marked.row} × ${marked.col}: ${marked.label || marked.value}`}
        </p>
        <p className="flex items-center gap-2 text-muted">
          {hasScales ? '低' : min}
          <span
            className="h-2 flex-1 rounded-full"
            style={{
              background: `linear-gradient(to right, ${[0, 0.25, 0.5, 0.75, 1].map(colorAt).join()})`,
            }}
          />
          {hasScales ? '高' : max}
        </p>
      </div>
      <div className="sr-only">
        <table>
          <thead>
            <tr>
              <td />
              {cols.map((col) => (
                <th key={col} scope="col">
                  {col}
                </th>
              ))}
            </tr>
          </thead>
          <tbody>
            {rows.map((row) => (
              <tr key={row}>
                <th scope="row">{row}</th>
                {cols.map((col) => (
                  <td key={col}>{find(row, col)?.value ?? 0}</td>
                ))}
              </tr>
            ))}
          </tbody>
        </table>
      </div>
    </div>
  );
}
