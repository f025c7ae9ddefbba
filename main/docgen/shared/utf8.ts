const SIZE = 2 ** 18;

const ENTITIES = new Map([
  [0x26, '&amp;'],
  [0x3c, '&lt;'],
  [0x3e, '&gt;'],
]);

/**
 * Collects text as UTF-8, sign by sign. A sheet is made of millions of short pieces, and joining them as strings first
 * takes four times as long.
 */
export class Utf8 {
  #bytes = Buffer.allocUnsafe(SIZE);
  #length = 0;

  add(text: string): void {
    this.#reserve(text.length * 3);
    for (let at = 0; at < text.length; at += 1) {
      const code = text.charCodeAt(at);
      if (code < 0x80) this.#bytes[this.#length++] = code;
      else at += this.#addWide(text, at, code);
    }
  }

  /** The same for what came from outside. */
  addEscaped(text: string): void {
    this.#reserve(text.length * 5);
    for (let at = 0; at < text.length; at += 1) {
      const code = text.charCodeAt(at);
      const entity = code < 0x40 ? ENTITIES.get(code) : undefined;
      if (entity) this.add(entity);
      else if (code < 0x80) this.#bytes[this.#length++] = code;
      else at += this.#addWide(text, at, code);
    }
  }

  /** What was collected, once that is enough to be worth handing on. */
  take(least = 0): Buffer[] {
    if (this.#length <= least) return [];
    const taken = this.#bytes.subarray(0, this.#length);
    this.#bytes = Buffer.allocUnsafe(SIZE);
    this.#length = 0;
    return [taken];
  }

  #reserve(more: number): void {
    const needed = this.#length + more;
    if (needed <= this.#bytes.length) return;
    const larger = Buffer.allocUnsafe(Math.max(needed, this.#bytes.length * 2));
    this.#bytes.copy(larger, 0, 0, this.#length);
    this.#bytes = larger;
  }

  /** Answers by how many units more than one the sign is long. */
  #addWide(text: string, at: number, code: number): number {
    const isPair = code >= 0xd800 && code < 0xdc00;
    const point = isPair ? text.codePointAt(at)! : code;
    const bytes = this.#bytes;
    if (point < 0x800) bytes[this.#length++] = 0xc0 | (point >> 6);
    else {
      if (point < 0x10000) bytes[this.#length++] = 0xe0 | (point >> 12);
      else {
        bytes[this.#length++] = 0xf0 | (point >> 18);
        bytes[this.#length++] = 0x80 | ((point >> 12) & 0x3f);
      }
      bytes[this.#length++] = 0x80 | ((point >> 6) & 0x3f);
    }
    bytes[this.#length++] = 0x80 | (point & 0x3f);
    return isPair ? 1 : 0;
  }
}
