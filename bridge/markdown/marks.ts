// A star, an underscore or a wave emphasises only where the writer of a business text would mean it so:
// "9000*4*2", "3~5 万元", "total_cost", "138****1234" and "第____条" keep every sign.

type Code = number | null;
type Next = (code: Code) => unknown;

/** What the parser's constructs have in common, as far as it is used here. */
interface Construct {
  tokenize: (this: Context, effects: object, ok: Next, nok: Next) => Next;
}
interface Context {
  previous: Code;
  /** The last one is the run of marks that was just read. */
  events: [string, Marks, unknown][];
}
interface Marks {
  start: { offset: number };
  end: { offset: number };
  _open?: boolean;
  _close?: boolean;
}

const UNDERSCORE = 95;
const DIGIT = /\p{N}/u;
const WORD = /[\p{L}\p{N}\p{Surrogate}]/u;
/** The end of a bracket, a clause or a share. */
const ENDS = /[\p{Pe}\p{Pf}，。、；：！？,;%‰]/u;
const BEGINS = /[\p{Ps}\p{Pi}]/u;

const signAt = (code: Code): string => (code && code > 0 ? String.fromCharCode(code) : ' ');

/** Where a run of so many marks may begin and end an emphasis. */
function placesOf(length: number, mark: Code, before: string, after: string) {
  // Blanks to fill in, hidden digits, sums.
  const isText =
    length > (mark === UNDERSCORE ? 2 : 3) || (DIGIT.test(before) && DIGIT.test(after));
  // Only a double mark works in the middle of a sentence.
  const single = length === 1;
  return {
    opens: !isText && !ENDS.test(after) && !(single && (WORD.test(before) || ENDS.test(before))),
    closes:
      !isText && !BEGINS.test(before) && !(single && (WORD.test(after) || BEGINS.test(after))),
  };
}

/** The construct, with fewer places where its marks count. */
export function onlyWhereMeant<Given>(given: Given): Given {
  const construct = given as Construct;
  const restricted: Construct = {
    ...construct,
    tokenize(effects, ok, nok) {
      const before = signAt(this.previous);
      let mark: Code = null;
      const done: Next = (code) => {
        const marks = this.events.at(-1)![1];
        const length = marks.end.offset - marks.start.offset;
        const { opens, closes } = placesOf(length, mark, before, signAt(code));
        marks._open &&= opens;
        marks._close &&= closes;
        return ok(code);
      };
      const start = construct.tokenize.call(this, effects, done, nok);
      return (code) => {
        mark = code;
        return start(code);
      };
    },
  };
  return restricted as Given;
}
