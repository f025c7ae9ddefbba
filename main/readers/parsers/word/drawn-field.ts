/** Formulas of other programs are pictures, with nothing in them to read. */
export const FORMULA_OBJECT = /\b(Equation|MathType)\b/i;
export const UNREAD_FORMULA = '[公式无法读取]';

const SETTINGS = /^\s*EQ\b|\\\*\s*("[^"]*"|\w+)/gi;
/** The innermost part of an instruction: what is done with the things in its brackets. */
const PART = /((?:\\[a-z]+\s*(?:\d+\s*)?)+)\(([^()]*)\)/gi;

/** The words of a field that draws: a fraction, or a word with its reading above, as older versions of Word write it. */
export function drawnText(instruction: string): string {
  if (!/^\s*EQ\b/i.test(instruction)) return '';
  let text = instruction.replace(SETTINGS, '');
  for (let before = ''; before !== text;) {
    before = text;
    text = text.replace(PART, (_, what: string, inner: string) => {
      const things = inner.split(/[,;]/);
      // Of things on top of each other, the last one is the word itself.
      if (/\\o/i.test(what)) return things.at(-1)!;
      return things.join(/\\f/i.test(what) ? '/' : '');
    });
  }
  return text.trim();
}
