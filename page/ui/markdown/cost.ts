const DEEP_NESTING = /^(?:\s*(?:>|[-*+]\s|\d+[.)]\s)){40}/;
const TABLE_RULE = /^[\s>|:-]+$/;
const NEW_PARAGRAPH = /^\s*(?:$|\||[-*+]\s|\d+[.)]\s)/;

// Measured, in milliseconds. Short rows are filled up with cells, and every mark of a paragraph
// may be held against every other.
const CELL_MS = 0.06;
const MARK_PAIR_MS = 0.000_05;
const BUDGET_MS = 600;

const count = (line: string, pattern: RegExp): number => line.match(pattern)?.length ?? 0;

/** Whether drawing the text as Markdown would freeze the window or overflow the stack. */
export function isTooCostly(text: string): boolean {
  let cost = 0;
  let columns = 0;
  let marks = 0;
  for (const line of text.split('\n')) {
    if (DEEP_NESTING.test(line)) return true;
    if (line.trim() === '') columns = 0;
    else if (line.includes('|') && TABLE_RULE.test(line))
      columns = Math.max(columns, count(line, /-+/g));
    const before = NEW_PARAGRAPH.test(line) ? 0 : marks;
    marks = before + count(line, /[*_~[\]]/g);
    cost += columns * CELL_MS + (marks ** 2 - before ** 2) * MARK_PAIR_MS;
    if (cost > BUDGET_MS) return true;
  }
  return false;
}
