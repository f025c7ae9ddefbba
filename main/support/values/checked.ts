import type { ZodMiniType } from 'zod/mini';

// What the page sends may have come from an answer of the service: every handler checks its arguments.

/** The value in the form that the schema gives it; otherwise an error that names the first wrong field. */
export function checked<Value>(schema: ZodMiniType<Value>, value: unknown, what = '参数'): Value {
  const result = schema.safeParse(value);
  if (result.success) return result.data;
  const field = result.error.issues[0]?.path.map(String).join('.');
  throw new Error(`${what}格式不正确${field ? `：${field}` : ''}`);
}

export function checkedText(value: unknown, what = '参数'): string {
  if (typeof value !== 'string') throw new Error(`${what}格式不正确`);
  return value;
}

// The channels that the first screen calls can't wait for zod to load: they name their arguments' types with these.

type Check = (value: unknown) => boolean;

export const isText = (value: unknown): value is string => typeof value === 'string';
export const isNumber = (value: unknown): value is number => Number.isFinite(value);
export const isBoolean = (value: unknown): value is boolean => typeof value === 'boolean';
export const isRecord = (value: unknown): value is Record<string, unknown> =>
  typeof value === 'object' && value !== null && Object.getPrototypeOf(value) === Object.prototype;

/** Over the bridge an undefined argument arrives as null. */
export const optional =
  (check: Check): Check =>
  (value) =>
    value === undefined || value === null || check(value);

export const listOf =
  (check: Check): Check =>
  (value) =>
    Array.isArray(value) && value.every(check);

export const recordWith =
  (fields: Record<string, Check>): Check =>
  (value) =>
    isRecord(value) && Object.entries(fields).every(([name, check]) => check(value[name]));

/** The handler behind one check for each of its arguments; a wrong one fails the call. */
export const withArgs =
  <Args extends unknown[], Result>(checks: Check[], handler: (...args: Args) => Result) =>
  (...args: Args): Result => {
    const wrong = checks.findIndex((check, at) => !check(args[at]));
    if (wrong >= 0) throw new Error(`第 ${wrong + 1} 个参数格式不正确`);
    return handler(...args);
  };
