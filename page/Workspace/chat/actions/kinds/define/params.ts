/*
 * Turns the loose members of an action into typed values, one reader for each kind of value. A
 * kind's parse asks a reader by name and passes the value through required where the action can't
 * do without it.
 */
import { isRecord, number } from '#page/service/requests/schema.ts';

type Members = Record<string, unknown>;

/**
 * A number is accepted as text: 2024 becomes "2024".
 */
const asText = (value: unknown) =>
  typeof value === 'string' || typeof value === 'number' ? String(value) : undefined;
const asListOf =
  <Item>(read: (value: unknown) => Item | undefined) =>
  (value: unknown) => {
    const items = Array.isArray(value) ? value.map(read) : undefined;
    // One unreadable item spoils the whole list, so the reader throws instead of quietly dropping
    // it. An empty list is valid.
    return items?.every((item) => item !== undefined) ? items : undefined;
  };
const asRecord = (value: unknown) => (isRecord(value) ? value : undefined);

/** Reads what an answer sent. A missing member is undefined; one of the wrong kind fails the action. */
export function paramsOf(all: Members = {}) {
  const reader =
    <Value>(kind: string, read: (value: unknown) => Value | undefined) =>
    (name: string): Value | undefined => {
      // Null counts as missing, not as a wrong kind.
      const given = all[name] ?? undefined;
      const value = read(given);
      if (given !== undefined && value === undefined) throw new Error(`参数 ${name} 应为${kind}`);
      return value;
    };
  return {
    all,
    text: reader('文本', asText),
    number: reader('数字', (value) => (number.matches?.(value) ? number(value) : undefined)),
    flag: reader('是或否', (value) => (typeof value === 'boolean' ? value : undefined)),
    record: reader<Members>('对象', asRecord),
    texts: reader('文本列表', asListOf(asText)),
    records: reader('对象列表', asListOf(asRecord)),
  };
}
export type Params = ReturnType<typeof paramsOf>;

export function required<Value>(value: Value | null | undefined, otherwise: string): Value {
  // Refuses every falsy value: an empty text fails, and so would a 0 or false that was meant.
  if (!value) throw new Error(otherwise);
  return value;
}
