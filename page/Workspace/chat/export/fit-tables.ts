import style from './print.css?raw';

/** What the print leaves between its margins on A4, upright and turned, in CSS pixels; a little is kept back. */
const ROOM = { upright: 630, across: 950 };

/** Broken over two lines, an amount, a date or an account number reads as two. */
const FIGURE = /^(?=.*\d)[\d\s\p{P}\p{S}年月日时分元角万亿]{1,30}$/u;
/** Nor does a name look well in two lines. */
const NAME_LENGTH = 5;
/** Such cells need room for more than a few signs in each line, and may hold an address of any length. */
const SENTENCE_LENGTH = 20;

/** Of what goes along with a table. */
const REMARK_LENGTH = 100;

const widthOf = (element: Element): number => element.getBoundingClientRect().width;

function markCells(table: HTMLTableElement): void {
  for (const cell of table.querySelectorAll('td, th')) {
    const text = cell.textContent.trim();
    if (FIGURE.test(text) || text.length <= NAME_LENGTH) cell.classList.add('whole');
    else if (text.length > SENTENCE_LENGTH) cell.classList.add('sentence');
  }
}

/** A row's number alone doesn't say whose row it is. */
const leadsWithNumbers = ({ rows }: HTMLTableElement): boolean =>
  [...rows].slice(1).every(({ cells }) => /^\d{0,4}$/.test(cells[0]?.textContent.trim() ?? ''));

/** How many columns go beside the repeated first ones, so that each part fits. */
function columnsInEach(widths: number[], lead: number): number {
  const first = widths.slice(0, lead).reduce((sum, width) => sum + width, 0);
  const others = widths.slice(lead);
  for (let count = 2; count < others.length; count += 1) {
    const each = Math.ceil(others.length / count);
    const isTooWide = others.some((_, at) => {
      const part = at % each === 0 ? others.slice(at, at + each) : [];
      return part.reduce((sum, width) => sum + width, first) > ROOM.across;
    });
    if (!isTooWide) return each;
  }
  return 1;
}

function divide(table: HTMLTableElement): void {
  table.classList.add('narrowest');
  const widths = Array.from(table.rows[0]?.cells ?? [], widthOf);
  table.classList.remove('narrowest');
  const lead = leadsWithNumbers(table) ? 2 : 1;
  const each = columnsInEach(widths, lead);
  for (let start = lead; start < widths.length; start += each) {
    const part = table.cloneNode(true) as HTMLTableElement;
    for (const { cells } of part.rows) {
      for (const [at, cell] of [...cells].entries()) {
        if (at >= lead && (at < start || at >= start + each)) cell.remove();
      }
    }
    table.before(part);
  }
  table.remove();
}

/** What is said in a line or two right before or after would stand on a page of its own. */
function takeAlong(
  table: HTMLTableElement,
  side: 'previousElementSibling' | 'nextElementSibling',
  tags: RegExp,
): void {
  for (let near = table[side]; near && tags.test(near.tagName); near = near[side]) {
    if (near.textContent.length > REMARK_LENGTH) break;
    near.classList.add('across');
  }
}

/** Paper can't be scrolled: a table that is too wide is set smaller, then on a turned page, and at last in parts. */
export function fitTable(table: HTMLTableElement): void {
  markCells(table);
  const tooWideFor = (room: number): boolean => {
    table.classList.add('narrowest');
    const width = widthOf(table);
    table.classList.remove('narrowest');
    return width > room;
  };
  if (!tooWideFor(ROOM.upright)) return;
  table.classList.add('small');
  if (!tooWideFor(ROOM.upright)) return;
  table.classList.replace('small', 'across');
  takeAlong(table, 'previousElementSibling', /^(H\d|P)$/);
  takeAlong(table, 'nextElementSibling', /^P$/);
  if (!tooWideFor(ROOM.across)) return;
  table.classList.add('small');
  if (tooWideFor(ROOM.across) && !table.querySelector('[colspan], [rowspan]')) divide(table);
}

/** The markup of an answer, its tables laid out so that the paper holds all their columns. */
export function fitTables(answer: HTMLElement): string {
  if (!answer.querySelector('table')) return answer.innerHTML;
  const frame = document.createElement('iframe');
  frame.style.cssText = `position: fixed; visibility: hidden; width: ${ROOM.across}px`;
  document.body.append(frame);
  try {
    const { head, body } = frame.contentDocument!;
    head.append(Object.assign(document.createElement('style'), { textContent: style }));
    body.innerHTML = answer.innerHTML;
    for (const table of body.querySelectorAll('table')) fitTable(table);
    return body.innerHTML;
  } finally {
    frame.remove();
  }
}
