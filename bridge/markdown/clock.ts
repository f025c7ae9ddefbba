import type { Options } from 'mdast-util-from-markdown';

type Syntax = NonNullable<Options['extensions']>[number];
type Constructs = NonNullable<Syntax['flow']>;

let deadline = Infinity;

const construct: Constructs['null'] = {
  tokenize: (_effects, _ok, notThis) => {
    if (Date.now() > deadline) throw new Error('out of time');
    return notThis;
  },
};

const ofContainers = Array.from('>*+-[0123456789', (sign) => [sign.charCodeAt(0), construct]);

/** Begins nothing. It looks at the clock wherever something could begin, as some texts keep the parser busy for minutes. */
export const clock: Syntax = {
  document: { null: construct, ...(Object.fromEntries(ofContainers) as Constructs) },
  flow: { null: construct },
  text: { null: construct },
  string: { null: construct },
};

/** Parsing within `work` throws once the time is over. */
export function within<Value>(milliseconds: number, work: () => Value): Value {
  deadline = Date.now() + milliseconds;
  try {
    return work();
  } finally {
    deadline = Infinity;
  }
}
