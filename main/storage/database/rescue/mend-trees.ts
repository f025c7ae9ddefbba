// A table is a tree of pages. When a page in the middle is lost, all below it can still be read, but is found no more.
// The file format: https://www.sqlite.org/fileformat2.html

const BRANCH = 0x05;
const LEAF = 0x0d;
const BRANCH_HEADER = 12;

export const pageSizeOf = (image: Buffer): number => {
  const size = image.readUInt16BE(16);
  return size === 1 ? 65_536 : size;
};

function readNumber(image: Buffer, at: number): number {
  let value = 0;
  for (let n = 0; n < 9; n += 1) {
    const byte = image[at + n] ?? 0;
    if (n === 8) return value * 256 + byte;
    value = value * 128 + (byte & 127);
    if (byte < 128) break;
  }
  return value;
}

function numberBytes(value: number): number[] {
  const bytes = [value % 128];
  for (let rest = Math.floor(value / 128); rest > 0; rest = Math.floor(rest / 128))
    bytes.unshift((rest % 128) + 128);
  return bytes;
}

function pagesOf(image: Buffer) {
  const size = pageSizeOf(image);
  const count = Math.floor(image.length / size);
  const start = (page: number): number => (page - 1) * size;
  const kind = (page: number): number => image[start(page)] ?? 0;
  const cells = (page: number): number[] => {
    const header = kind(page) === BRANCH ? BRANCH_HEADER : 8;
    const length = Math.min(image.readUInt16BE(start(page) + 3), (size - header) / 2);
    return Array.from({ length }, (_, n) => {
      const cell = image.readUInt16BE(start(page) + header + 2 * n);
      return start(page) + Math.min(cell, size - 4);
    });
  };
  /** Of a damaged branch none: it leads anywhere. */
  const children = (page: number): number[] => {
    if (kind(page) !== BRANCH) return [];
    const places = [...cells(page), start(page) + 8];
    const below = places.map((place) => image.readUInt32BE(place));
    return below.every((one) => one > 1 && one <= count) ? below : [];
  };
  const inTable = (page: number): boolean => kind(page) === LEAF || children(page).length > 0;
  /** The greatest row number below a page. */
  const lastRow = (page: number): number => {
    if (kind(page) === BRANCH) return lastRow(image.readUInt32BE(start(page) + 8));
    const cell = cells(page).at(-1);
    if (cell === undefined) return 0;
    let at = cell;
    while ((image[at] ?? 0) > 127) at += 1;
    return readNumber(image, at + 1);
  };
  /** Makes a page a branch with these below it. False when they don't fit, and so were never there. */
  const join = (page: number, below: number[]): boolean => {
    const sorted = below
      .map((one) => ({ one, row: lastRow(one) }))
      .toSorted((a, b) => a.row - b.row);
    const last = sorted.pop();
    const written = Buffer.alloc(size);
    let free = size;
    for (const [n, { one, row }] of sorted.entries()) {
      const number = numberBytes(row);
      free -= 4 + number.length;
      if (free < BRANCH_HEADER + 2 * sorted.length) return false;
      written.writeUInt32BE(one, free);
      written.set(number, free + 4);
      written.writeUInt16BE(free, BRANCH_HEADER + 2 * n);
    }
    written[0] = BRANCH;
    written.writeUInt16BE(sorted.length, 3);
    written.writeUInt16BE(free % 65_536, 5);
    written.writeUInt32BE(last?.one ?? 0, 8);
    written.copy(image, start(page));
    return true;
  };
  return { count, kind, children, inTable, join };
}

/** Free pages may hold what was deleted, which must not come back. */
function freePages(image: Buffer, count: number): Set<number> {
  const free = new Set<number>();
  const size = pageSizeOf(image);
  let trunk = image.readUInt32BE(32);
  while (trunk > 0 && trunk <= count && !free.has(trunk)) {
    const start = (trunk - 1) * size;
    free.add(trunk);
    const listed = Math.min(image.readUInt32BE(start + 4), size / 4 - 2);
    for (let n = 0; n < listed; n += 1) free.add(image.readUInt32BE(start + 8 + 4 * n));
    trunk = image.readUInt32BE(start);
  }
  return free;
}

/** Puts a lost branch together again from what no other page leads to. With several lost nobody knows what is whose. */
export function mendTrees(image: Buffer, roots: number[]): void {
  const { count, kind, children, inTable, join } = pagesOf(image);
  const found = new Set(roots);
  const lost = new Set(roots.filter((root) => !inTable(root)));
  const free = freePages(image, count);
  for (let page = 2; page <= count; page += 1) {
    const below = free.has(page) ? [] : children(page);
    for (const child of below) found.add(child);
    // Beside leaves there are only leaves.
    if (!below.some((child) => kind(child) === LEAF))
      for (const child of below) if (!inTable(child)) lost.add(child);
  }
  const orphans: number[] = [];
  for (let page = 2; page <= count; page += 1)
    if (inTable(page) && !found.has(page) && !free.has(page)) orphans.push(page);
  const [branch, ...others] = lost;
  if (branch && others.length === 0 && orphans.length > 0) join(branch, orphans);
}
