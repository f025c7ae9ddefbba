import { settled } from '#main/calc/money.ts';
import { HttpError, routes, type ApiRequest, type Route } from '#local-service/http/routes.ts';

/** What a form sent. Fields that nobody touched are missing: the usual value stands for them. */
export interface Form {
  number: (key: string, usual?: number) => number;
  /** What may be below zero: a profit can be a loss. */
  signed: (key: string) => number;
  text: (key: string, usual?: string) => string;
  has: (key: string) => boolean;
}

/** Names that the program knows get its own labels, all others are shown as they are. */
type Result = Record<string, string | number | object | undefined>;

/** Tools by their address; each turns a form into a record. */
export const tools = (table: Record<string, (form: Form) => Result>): Route[] =>
  routes(
    Object.fromEntries(
      Object.entries(table).map(([path, run]) => [
        `POST ${path}`,
        ({ body }: ApiRequest) => {
          const given = (key: string) =>
            body[key] !== undefined && body[key] !== null && body[key] !== '';
          const read = (key: string, usual: number) => {
            const value = given(key) ? Number(body[key]) : usual;
            if (!Number.isFinite(value))
              throw new HttpError(422, `「${body[key] as string}」不是有效的数字`);
            return value;
          };
          return run({
            has: given,
            text: (key, usual = '') => (given(key) ? String(body[key]) : usual),
            number: (key, usual = 0) => {
              const value = read(key, usual);
              if (value < 0) throw new HttpError(422, `${value} 不能为负数`);
              return value;
            },
            signed: (key) => read(key, 0),
          });
        },
      ]),
    ),
  );

/** What the program's own calculator says. */
export function calculated<Answer extends object>(answer: Answer | { error: string }): Answer {
  if ('error' in answer) throw new HttpError(422, answer.error);
  return answer;
}

/** Halves go up as on paper, though 3.705 lies just below itself as a double. */
export function fixed(value: number, digits = 2): number {
  const scale = 10 ** digits;
  return (Math.sign(value) * Math.round(settled(Math.abs(value) * scale))) / scale;
}
export const percent = (part: number, whole = 1, digits = 2) =>
  whole === 0 ? '-' : `${fixed((part / whole) * 100, digits)}%`;
export const DEMO = '演示内容，仅用于体验';
