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
