import { HttpError, textOf } from '#local-service/http/routes.ts';

/** For what may be left empty: that is no 0. */
export const optionalFigure = (value: unknown): number | undefined =>
  typeof value === 'number' && Number.isFinite(value) ? value : undefined;

/** A figure that was sent; 0 for anything else. */
export const figureOf = (value: unknown): number => optionalFigure(value) ?? 0;

export function requiredText(value: unknown, label: string): string {
  const text = textOf(value).trim();
  if (!text) throw new HttpError(422, `${label}不能为空`);
  return text;
}

/** The last year whose books are closed. */
export const lastYear = () => new Date().getFullYear() - 1;
