/*
 * Checks how tables are fitted to paper, with made-up widths in place of a real layout. Up to a
 * point the whole table gets smaller or turned; beyond it, it is split.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { fitTable } from './fit-tables.ts';

afterEach(() => {
  vi.restoreAllMocks();
});

const rowOf = (cells: string[], tag = 'td') =>
  `<tr>${cells.map((cell) => `<${tag}>${cell}</${tag}>`).join('')}</tr>`;

function fitted(columns: number) {
  // Nothing is laid out here: a column takes 70 pixels, or 55 in small letters.
  vi.spyOn(Element.prototype, 'getBoundingClientRect').mockImplementation(function (
    this: Element,
  ): DOMRect {
    // `closest` starts at the element itself, so the class on the table counts for the table and
    // its cells alike.
    const each = this.closest('.small') ? 55 : 70;
    const count = this instanceof HTMLTableElement ? this.rows[0]!.cells.length : 1;
    return { width: each * count } as DOMRect;
  });
  const names = ['序号', '姓名', ...Array.from({ length: columns - 2 }, (_, at) => `金额${at}`)];
  // Each amount differs, so a column lost, doubled or moved would show.
  const values = ['1', '王小明', ...names.slice(2).map((name) => `1,000.${name.slice(2)}`)];
  const place = document.createElement('div');
  place.innerHTML = `<table>${rowOf(names, 'th')}${rowOf(values)}</table>`;
  fitTable(place.querySelector('table')!);
  const tables = [...place.querySelectorAll('table')];
  const cells = tables.map(({ rows }) =>
    Array.from(rows[1]!.cells, ({ textContent }) => textContent),
  );
  return { looks: tables.map(({ className }) => className), cells, values };
}

// At 11 columns 770 pixels exceed 630, but 605 in small letters fit; at 17 even the turned page
// needs small letters, 935 of 950.
test.each([
  [8, ''],
  [11, 'small'],
  [13, 'across'],
  [17, 'across small'],
])('a table of %i columns stays whole on paper', (columns, look) => {
  const { looks, cells, values } = fitted(columns);
  expect(looks).toEqual([look]);
  expect(cells).toEqual([values]);
});

test('a wider one goes on below, each part with the names of its rows', () => {
  // Number and name take 110 pixels. Of the other 38 columns, 19 make 1155 in all, too wide for
  // 950; 13 make 825, hence three parts.
  const { looks, cells, values } = fitted(40);
  expect(looks).toEqual(Array.from({ length: 3 }, () => 'across small'));
  expect(cells.map((part) => part.slice(0, 2))).toEqual(looks.map(() => ['1', '王小明']));
  expect(cells.flatMap((part) => part.slice(2))).toEqual(values.slice(2));
});
