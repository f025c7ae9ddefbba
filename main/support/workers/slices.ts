import { setImmediate as nextTurn } from 'node:timers/promises';
import { deserialize, serialize } from 'node:v8';

// A million cells sent to or from a thread at once would halt the back end. As blobs they cross without a copy, and other
// calls get their turn between them. Not as JSON: parsing it enters every short text in a table that halts all to grow.

/** A long list or text in pieces of so many items or characters. */
export async function toSlices(whole: unknown[] | string, size: number): Promise<Blob[]> {
  const slices: Blob[] = [];
  for (let at = 0; at < whole.length; at += size) {
    slices.push(new Blob([serialize(whole.slice(at, at + size))]));
    await nextTurn();
  }
  return slices;
}

export async function* fromSlices<Piece>(slices: Blob[]): AsyncGenerator<Piece> {
  for (const slice of slices) {
    yield deserialize(Buffer.from(await slice.arrayBuffer())) as Piece;
    await nextTurn();
  }
}
