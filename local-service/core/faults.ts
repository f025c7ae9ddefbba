/** What can go wrong. `after` counts the characters of an answer that still come first. */
export type Fault =
  | { do: 'refuse' } // connection cut before any answer
  | { do: 'status'; status: number; detail?: string } // this status; also refuses to open a socket
  | { do: 'garbage'; after?: number } // text that is no JSON
  | { do: 'hang'; after?: number } // accepted, never answered or never finished
  | { do: 'wait'; seconds: number; after?: number } // silent for a time, then as usual
  | { do: 'drop'; after?: number } // connection cut in mid-answer
  | { do: 'close'; after?: number; code?: number } // ends early but properly; a socket with this code
  | { do: 'error'; after?: number; message?: string; error?: string } // error event, or status 500
  | { do: 'expire' }; // the access token that is sent counts as expired from now on

export const isFaultKind = (word: unknown) =>
  /^(refuse|status|garbage|hang|wait|drop|close|error|expire)$/.test(String(word));

/** A fault for the next `times` (1) requests whose path matches; `*` stands for anything. */
export type FaultOrder = Fault & { match: string; times?: number };

export interface Faults {
  add(fault: FaultOrder): void;
  clear(): void;
  list(): FaultOrder[];
  /** The fault for this request, if any: it then counts as met. */
  take(path: string, moment?: Moment): Fault | undefined;
}

/** A socket is refused at its opening; everything else happens to a single question on it. */
type Moment = 'request' | 'opening' | 'question';
const REFUSALS = new Set<Fault['do']>(['refuse', 'status']);

export function makeFaults(): Faults {
  let ordered: FaultOrder[] = [];
  return {
    add: (fault) => void ordered.push({ ...fault }),
    clear: () => void (ordered = []),
    list: () => ordered.map((fault) => ({ ...fault })),
    take(path, moment = 'request') {
      const found = ordered.find(
        (fault) =>
          fits(fault.match, path) &&
          (moment === 'request' || REFUSALS.has(fault.do) === (moment === 'opening')),
      );
      if (!found) return undefined;
      found.times = (found.times ?? 1) - 1;
      if (found.times <= 0) ordered = ordered.filter((fault) => fault !== found);
      return found;
    },
  };
}

/** How much of an answer comes before the fault. */
export const charsBeforeFault = (fault: Fault | undefined) =>
  (fault && 'after' in fault && fault.after) || 0;

function fits(match: string, path: string): boolean {
  const pattern = match.split('*').map((text) => text.replace(/[.+?^${}()|[\]\\]/g, '\\$&'));
  return new RegExp(`^${pattern.join('.*')}$`).test(path);
}
