import { native } from '../native.ts';
import { libX11, type Library } from './libx11.ts';

/** What stands under a name at a window: bytes, or numbers of eight bytes each. */
interface Property {
  type: number;
  data: Buffer;
}

/** A connection to the window system. Once that has ended, everything is silently without effect. */
export interface Display {
  readonly root: number;
  readonly handle: bigint;
  readonly call: Library['call'];
  atom: (name: string) => number;
  /** Takes the property away from the window when asked to. */
  property: (window: number, name: string, take?: boolean) => Property | undefined;
  numbers: (window: number, name: string) => number[];
  text: (window: number, name: string) => string;
  setNumbers: (window: number, name: string, type: string, values: number[]) => void;
  /** Sends an event with these numbers at these places. */
  send: (window: number, mask: number, event: Record<number, number>) => void;
  /** False when the server refuses what the work asks of it. */
  allows: (work: () => void) => boolean;
  /** Hears everything the server sends. */
  watch: (run: (event: Buffer) => void) => void;
  close: () => void;
}

const WORD = 8;
const REPLACE = 0;
const ANY_TYPE = 0;
/** In units of four bytes: far more than the server takes in one piece. */
const ALL = 1 << 26;

export function words(values: number[]): Buffer {
  const bytes = Buffer.alloc(values.length * WORD);
  for (const [index, value] of values.entries()) bytes.writeBigInt64LE(BigInt(value), index * WORD);
  return bytes;
}

export function openDisplay(): Display | undefined {
  const koffi = native();
  const { call, open, refused } = libX11();
  let lost = false;
  let poll: { stop: () => void; close: () => void } | undefined;
  let listener: ((event: Buffer) => void) | undefined;
  const connection = open(() => {
    lost = true;
    poll?.stop();
  });
  if (!connection) return undefined;
  const { display } = connection;
  const root = call.XDefaultRootWindow(display);
  const atom = (name: string): number => (lost ? 0 : call.XInternAtom(display, name, 0));

  const pending = (): boolean => !lost && call.XPending(display) > 0;
  const read = (): void => {
    while (pending()) {
      const event = Buffer.alloc(192);
      call.XNextEvent(display, event);
      listener?.(event);
    }
  };
  /** Waiting for an answer takes in events too, and those don't announce themselves again. */
  const readSoon = (): void => {
    if (listener) setImmediate(read);
  };
  const allows = (work: () => void): boolean => {
    if (lost) return false;
    const before = refused();
    work();
    call.XSync(display, 0);
    readSoon();
    return !lost && refused() === before;
  };

  const property = (window: number, name: string, take = false): Property | undefined => {
    if (lost) return undefined;
    const [type, format, count, rest, data] = [[0], [0], [0], [0], [null as bigint | null]];
    const place = [display, window, atom(name), 0, ALL, take ? 1 : 0, ANY_TYPE];
    call.XGetWindowProperty(...place, type, format, count, rest, data);
    readSoon();
    if (!data[0]) return undefined;
    const size = Number(count[0]) * (format[0] === 32 ? WORD : Number(format[0]) / 8);
    const bytes = Buffer.from(new Uint8Array(koffi.view(data[0], size)));
    call.XFree(data[0]);
    return { type: Number(type[0]), data: bytes };
  };

  return {
    root,
    handle: display,
    call,
    atom,
    property,
    numbers: (window, name) => {
      const data = property(window, name)?.data ?? Buffer.alloc(0);
      const count = Math.floor(data.length / WORD);
      return Array.from({ length: count }, (_, at) => Number(data.readBigUInt64LE(at * WORD)));
    },
    text: (window, name) => property(window, name)?.data.toString() ?? '',
    setNumbers: (window, name, type, values) => {
      const place = [display, window, atom(name), atom(type), 32, REPLACE];
      allows(() => call.XChangeProperty(...place, words(values), values.length));
    },
    send: (window, mask, numbers) => {
      const event = Buffer.alloc(192);
      for (const [at, value] of Object.entries(numbers)) {
        event.writeBigInt64LE(BigInt(value), Number(at));
      }
      allows(() => call.XSendEvent(display, window, 0, mask, event));
    },
    allows,
    watch: (run) => {
      listener = run;
      const handle = koffi.node.poll(call.XConnectionNumber(display), { readable: true }, read);
      handle.unref();
      poll = handle;
    },
    close: () => {
      poll?.stop();
      poll?.close();
      if (!lost) connection.close();
      lost = true;
    },
  };
}
