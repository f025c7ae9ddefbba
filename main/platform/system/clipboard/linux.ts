/*
 * Speaks the X11 selection protocol through one hidden window, opened at first use and kept in
 * `open`. A copy only stores the bytes and claims ownership; `serve` hands them out whenever a
 * program asks. A read asks the current owner and waits for events, which the display's watcher
 * passes to everyone in `waiting`. When we are the owner ourselves, a read takes the same way,
 * through our own `serve`.
 */
import type { Clipboard } from '../../platform.ts';
import { openDisplay, words, type Display } from '../os/linux/display.ts';

// Under X11 the clipboard is a conversation: whoever copied last is asked for the content at each paste.

const PROPERTY_CHANGED = 28;
const LOST = 29;
const ASKED = 30;
const ANSWERED = 31;
const WATCH_PROPERTIES = 1 << 22;
const PLACE = 'KIV_CLIPBOARD';
const ANSWER_TIMEOUT_MS = 3000;

const TEXT = ['UTF8_STRING', 'text/plain;charset=utf-8', 'text/plain', 'STRING', 'TEXT'];

interface Desk {
  display: Display;
  window: number;
  /** What we copied, by type. */
  ours: Map<number, Buffer>;
  /** Who waits for an event about our window. */
  waiting: Set<(event: Buffer) => void>;
}

/** Gives the asking window what it wants, or says that we don't have it. */
function serve({ display, ours }: Desk, event: Buffer): void {
  const { call, handle, atom, allows, send } = display;
  // Byte offsets of the request's fields where a C long has 8 bytes; the answer below has no owner
  // field, so its fields sit 8 lower.
  const [asker, selection, type, place, time] = [40, 48, 56, 64, 72].map((at) =>
    Number(event.readBigUInt64LE(at)),
  ) as [number, number, number, number, number];
  const list = atom('TARGETS');
  const types = words([list, ...ours.keys()]);
  const [format, kind, data] =
    type === list ? [32, atom('ATOM'), types] : [8, type, ours.get(type)];
  // Old programs name no property; by convention the type then serves as its name.
  const property = place || type;
  const given =
    data !== undefined &&
    allows(() => {
      // Xlib takes items of format 32 as longs of 8 bytes: after a text copy the list holds six
      // types, 48 bytes, so the count is 6.
      const count = format === 32 ? data.length / 8 : data.length;
      call.XChangeProperty(handle, asker, property, kind, format, 0, data, count);
    });
  send(asker, 0, {
    0: ANSWERED,
    32: asker,
    40: selection,
    48: type,
    56: given ? property : 0,
    64: time,
  });
}

let open: Desk | undefined;

function desk(): Desk {
  if (open) return open;
  const display = openDisplay();
  if (!display) throw new Error('无法使用剪贴板：没有图形界面');
  const { call, handle, root } = display;
  const window = call.XCreateSimpleWindow(handle, root, 0, 0, 1, 1, 0, 0, 0);
  const selection = display.atom('CLIPBOARD');
  // Without this mask no property events arrive, and content sent in pieces would run into the
  // timeout.
  call.XSelectInput(handle, window, WATCH_PROPERTIES);
  const made: Desk = { display, window, ours: new Map(), waiting: new Set() };
  display.watch((event) => {
    const type = event.readInt32LE(0);
    if (type === ASKED) serve(made, event);
    // The notice may be older than our latest copy. Asking who owns the clipboard now keeps a late
    // one from wiping new content.
    if (type === LOST && call.XGetSelectionOwner(handle, selection) !== window) made.ours.clear();
    for (const listener of made.waiting) listener(event);
  });
  open = made;
  return made;
}

/** Undefined when nothing of the kind comes for a while. */
function next({ waiting }: Desk, fits: (event: Buffer) => boolean): Promise<Buffer | undefined> {
  return new Promise((resolve) => {
    const done = (event?: Buffer): void => {
      waiting.delete(listener);
      clearTimeout(timer);
      resolve(event);
    };
    const listener = (event: Buffer): void => {
      if (fits(event)) done(event);
    };
    // Counts for one wait, not for a whole transfer: each piece gets its own time.
    const timer = setTimeout(done, ANSWER_TIMEOUT_MS);
    waiting.add(listener);
  });
}

const isAnswer = (event: Buffer): boolean => event.readInt32LE(0) === ANSWERED;
/**
 * State 0 means a new value. Removing a property raises the same event with state 1, which must
 * not pass for a piece.
 */
const isNewPiece = (event: Buffer): boolean =>
  event.readInt32LE(0) === PROPERTY_CHANGED && event.readInt32LE(56) === 0;

async function paste(type: string): Promise<Buffer | undefined> {
  const at = desk();
  const { display, window } = at;
  const { call, handle, atom, allows, property } = display;
  // Listens before asking, so the answer finds its listener.
  const answer = next(at, isAnswer);
  const wanted = [atom('CLIPBOARD'), atom(type), atom(PLACE), window, 0];
  allows(() => call.XConvertSelection(handle, ...wanted));
  // Zero is the owner's refusal, undefined our timeout; both end as no content.
  const given = (await answer)?.readBigUInt64LE(56);
  if (!given) return undefined;
  const whole = property(window, PLACE, true);
  if (whole?.type !== atom('INCR')) return whole?.data;
  // Something large comes in pieces, the next as soon as we have taken one, and an empty one at the end.
  const pieces: Buffer[] = [];
  for (;;) {
    const come = await next(at, isNewPiece);
    const piece = come && property(window, PLACE, true);
    // A transfer that breaks off gives nothing, rather than the pieces so far.
    if (!piece) return undefined;
    if (piece.data.length === 0) return Buffer.concat(pieces);
    pieces.push(piece.data);
  }
}

let turn: Promise<unknown> = Promise.resolve();

/** One after the other: they share a place. */
function read(type: string): Promise<Buffer | undefined> {
  const answer = turn.then(() => paste(type));
  // The queue swallows the failure so that later reads still run; the caller gets it through
  // `answer`.
  turn = answer.catch(() => {});
  return answer;
}

function copy(types: string[], data: Uint8Array): void {
  const { display, window, ours } = desk();
  const { call, handle, atom, allows } = display;
  ours.clear();
  // `Buffer.from` copies the bytes, so a caller may reuse its array while programs still paste
  // from ours.
  for (const type of types) ours.set(atom(type), Buffer.from(data));
  allows(() => call.XSetSelectionOwner(handle, atom('CLIPBOARD'), window, 0));
}

export const linux: Omit<Clipboard, 'keep'> = {
  async isEmpty() {
    const { call, handle, atom } = desk().display;
    // Asks only whether somebody owns the clipboard, so an owner of an empty text counts as
    // content.
    return call.XGetSelectionOwner(handle, atom('CLIPBOARD')) === 0;
  },
  readText: async () => (await read('UTF8_STRING'))?.toString() ?? '',
  readHtml: async () => (await read('text/html'))?.toString() ?? '',
  writeText: async (text) => copy(TEXT, Buffer.from(text)),
  readImage: () => read('image/png'),
  writeImage: async (png) => copy(['image/png'], png),
};
