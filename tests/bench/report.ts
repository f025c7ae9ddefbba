export interface Figure {
  what: string;
  /** Milliseconds, unless the name says otherwise. */
  value: number;
  /** The bare limit taken in the same run. */
  bare?: number;
  /** What it has to stay under. */
  aim?: number;
  /** The aim is for the ratio to the bare limit. */
  asRatio?: boolean;
}

export const median = (values: number[]): number => share(values, 0.5);

export function share(values: number[], part: number): number {
  const sorted = values.toSorted((a, b) => a - b);
  return sorted[Math.min(sorted.length - 1, Math.floor(sorted.length * part))] ?? Number.NaN;
}

const short = (value: number): string => (value < 10 ? value.toFixed(2) : value.toFixed(0));

/** One table: what was measured, the bare limit, the ratio, and whether the aim holds. */
export function print(figures: Figure[]): void {
  const rows = figures.map(({ what, value, bare, aim, asRatio }) => {
    const ratio = bare === undefined ? undefined : value / bare;
    const held = aim === undefined ? '' : (asRatio ? (ratio ?? 0) : value) <= aim ? 'ok' : 'MISSED';
    return {
      what,
      measured: short(value),
      bare: bare === undefined ? '' : short(bare),
      ratio: ratio === undefined ? '' : ratio.toFixed(2),
      aim: aim === undefined ? '' : `${asRatio ? 'ratio ' : ''}${aim}`,
      held,
    };
  });
  console.table(rows);
}
