import { clamp } from '#page/ui/format/index.ts';

type Hsl = [hue: number, saturation: number, lightness: number];

/** From "210 70% 90%"; what is missing or no number is 0. */
export function parseHslTriplet(text: string): Hsl {
  const [hue, saturation, lightness] = text.split(/[\s,%]+/).map((piece) => Number(piece) || 0);
  return [hue ?? 0, saturation ?? 0, lightness ?? 0];
}

/** The colour at a share of the way from low to high. The hue runs straight, never around the circle. */
export function interpolateHsl(low: Hsl, high: Hsl, share: number): string {
  const held = clamp(share, 0, 1);
  const part = (at: 0 | 1 | 2) => Math.round(low[at] + (high[at] - low[at]) * held);
  return `hsl(${part(0)}, ${part(1)}%, ${part(2)}%)`;
}
