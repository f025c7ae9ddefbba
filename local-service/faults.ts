/**
 * A disturbance that was ordered for coming requests. `after` counts the characters of an answer
 * that are still sent before it happens; without it, it happens first.
 */
export type Fault = { match: string; times?: number } & (
  | { do: 'refuse' } // connection cut before any answer
  | { do: 'status'; status: number; detail?: string } // also refuses a socket at its opening
  | { do: 'garbage'; after?: number } // text that is no JSON
  | { do: 'hang'; after?: number } // accepted, never answered
  | { do: 'wait'; seconds: number; after?: number } // silent for a time, then as usual
  | { do: 'drop'; after?: number } // connection cut in mid-answer
  | { do: 'close'; after?: number; code?: number } // ends early, properly; a socket with this code (1000)
  | { do: 'error'; after?: number; message?: string } // error event, or status 500 with this detail
  | { do: 'expire' } // the access token that is sent counts as expired from now on
);

/** What can happen to a socket before its first question. */
const AT_OPENING = new Set<Fault['do']>(['refuse', 'status']);

export interface Faults {
  /** Orders a fault for the next `times` (1) requests whose path matches; `*` stands for anything. */
  add(fault: Fault): void;
  clear(): void;
  list(): Fault[];
  take(path: string, moment?: 'any' | 'opening' | 'answer'): Fault | undefined;
}

export function makeFaults(): Faults {
  let ordered: Fault[] = [];
  return {
    add: (fault) => void ordered.push({ ...fault }),
    clear: () => void (ordered = []),
    list: () => ordered.map((fault) => ({ ...fault })),
    take(path, moment = 'any') {
      const found = ordered.find(
        (fault) =>
          fits(fault.match, path) &&
          (moment === 'any' || AT_OPENING.has(fault.do) === (moment === 'opening')),
      );
      if (!found) return undefined;
      found.times = (found.times ?? 1) - 1;
      if (found.times <= 0) ordered = ordered.filter((fault) => fault !== found);
      return found;
    },
  };
}

function fits(match: string, path: string): boolean {
  const pattern = match.split('*').map((text) => text.replace(/[.+?^${}()|[\]\\]/g, '\\$&'));
  return new RegExp(`^${pattern.join('.*')}$`).test(path);
}
