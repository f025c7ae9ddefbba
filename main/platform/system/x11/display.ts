import { native } from '../native.ts';
import { libX11, type Library } from './library.ts';

/** A connection to the window system. Once that has ended, everything is silently without effect. */
export interface Display {
  readonly root: number;
  readonly handle: bigint;
  readonly call: Library['call'];
  atom: (name: string) => number;
  numbers: (window: number, property: string, type: string) => number[];
  text: (window: number, property: string) => string;
  /** Asks the window manager to do something with a window. */
  ask: (window: number, what: string, ...values: number[]) => void;
  /** False when the server refuses what the work asks of it. */
  allows: (work: () => void) => boolean;
  /** Runs whenever the server has sent something. */
  watch: (run: () => void) => void;
  close: () => void;
}

const CLIENT_MESSAGE = 33;
/** Whoever manages the root window's children hears it. */
const TO_MANAGER = 0x180000;

export function openDisplay(): Display | undefined {
  const koffi = native();
  const { call, open, refused } = libX11();
  let lost = false;
  let poll: { stop: () => void; close: () => void } | undefined;
  const connection = open(() => {
    lost = true;
    poll?.stop();
  });
  if (!connection) return undefined;
  const { display } = connection;
  const root = call.XDefaultRootWindow(display);
  const atom = (name: string): number => call.XInternAtom(display, name, 0);

  const property = (window: number, name: string, type: string, unit: string): number[] => {
    const [kind, format, items, rest, data] = [[0], [0], [0], [0], [null as bigint | null]];
    const at = atom(name);
    const failed = call.XGetWindowProperty(
      display,
      window,
      at,
      0,
      4096,
      0,
      atom(type),
      kind,
      format,
      items,
      rest,
      data,
    );
    if (failed || !data[0]) return [];
    const values = Array.from(koffi.decode(data[0], unit, Number(items[0])) as number[], Number);
    call.XFree(data[0]);
    return values;
  };

  return {
    root,
    handle: display,
    call,
    atom,
    numbers: (window, name, type) => (lost ? [] : property(window, name, type, 'ulong')),
    text: (window, name) =>
      lost ? '' : Buffer.from(property(window, name, 'UTF8_STRING', 'uint8')).toString(),
    ask: (window, what, ...values) => {
      if (lost) return;
      const event = Buffer.alloc(192);
      event.writeInt32LE(CLIENT_MESSAGE, 0);
      event.writeBigUInt64LE(BigInt(window), 32);
      event.writeBigUInt64LE(BigInt(atom(what)), 40);
      event.writeInt32LE(32, 48);
      for (const [index, value] of values.entries()) {
        event.writeBigInt64LE(BigInt(value), 56 + 8 * index);
      }
      call.XSendEvent(display, root, 0, TO_MANAGER, event);
      call.XSync(display, 0);
    },
    allows: (work) => {
      if (lost) return false;
      const before = refused();
      work();
      call.XSync(display, 0);
      return !lost && refused() === before;
    },
    watch: (run) => {
      const handle = koffi.node.poll(call.XConnectionNumber(display), { readable: true }, () => {
        if (!lost) run();
      });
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
