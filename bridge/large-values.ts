/**
 * What can't stand in a message as it is. Bytes become `{ [BYTES]: base64 }`; large bytes travel beside the
 * message, which only names them. No record of the program's own begins its keys with such a character.
 */
export const BYTES = '\u0000bytes';
export const BYTES_AT = '\u0000bytes-at';

export const LARGE_BYTES = 65_536;

/** A large call or answer goes in parts, so that neither side halts over it. Each adds to the text, list or record at its path. */
export type Part = [path: (string | number)[], added: unknown];

/** About so many characters of JSON go into one part. */
const PART_SIZE = 64_000;

const isPlainRecord = (value: unknown): value is Record<string, unknown> =>
  typeof value === 'object' && value !== null && Object.getPrototypeOf(value) === Object.prototype;

/** Roughly its length as JSON; the counting stops once it is too much for one part. */
function sizeOf(value: unknown): number {
  if (typeof value === 'string') return value.length + 3;
  let size = 8;
  if (Array.isArray(value)) {
    for (const item of value) if ((size += sizeOf(item)) > PART_SIZE) break;
  } else if (isPlainRecord(value)) {
    for (const key in value) if ((size += key.length + 3 + sizeOf(value[key])) > PART_SIZE) break;
  }
  return size;
}

export const needsParts = (value: unknown): boolean => sizeOf(value) > PART_SIZE;

/** The parts of a large text, list or record. A large item in it stands as `null` until its own parts follow. */
export function* toParts(whole: unknown, path: Part[0] = []): Generator<Part> {
  if (typeof whole === 'string') {
    for (let at = 0; at < whole.length; at += PART_SIZE) {
      yield [path, whole.slice(at, at + PART_SIZE)];
    }
    return;
  }
  const isList = Array.isArray(whole);
  let entries: [string | number, unknown][] = [];
  let size = 0;
  const gathered = (): Part => {
    const added = isList ? entries.map(([, item]) => item) : Object.fromEntries(entries);
    entries = [];
    size = 0;
    return [path, added];
  };
  for (const [key, item] of isList ? whole.entries() : Object.entries(whole as object)) {
    const itemSize = sizeOf(item);
    if (itemSize > PART_SIZE) {
      entries.push([key, null]);
      yield gathered();
      yield* toParts(item, [...path, key]);
    } else {
      entries.push([key, item]);
      if ((size += itemSize) > PART_SIZE) yield gathered();
    }
  }
  if (entries.length > 0) yield gathered();
}

/** What has come so far, with one more part. */
export function withPart(soFar: unknown, [[key, ...below], added]: Part): unknown {
  if (key !== undefined) {
    const holder = soFar as Record<string, unknown>;
    holder[key] = withPart(holder[key], [below, added]);
    return holder;
  }
  if (soFar === undefined || soFar === null) return added;
  if (typeof soFar === 'string') return soFar + (added as string);
  if (Array.isArray(soFar)) {
    soFar.push(...(added as unknown[]));
    return soFar;
  }
  // A column of a spreadsheet may be called `__proto__`, which assigning would not copy.
  return Object.defineProperties(soFar, Object.getOwnPropertyDescriptors(added));
}
