import {
  BYTES,
  BYTES_AT,
  LARGE_BYTES,
  needsParts,
  toParts,
  withPart,
  type Part,
} from '#bridge/large-values.ts';
import { isTooDeep, TOO_DEEP } from '#bridge/rules/too-deep.ts';
import { isRow, type Rows } from '#bridge/contract.ts';
import { bridgeRows } from '#bridge/index.ts';

// Runs in every frame of our windows before any script of the page; only our own top frame keeps something.
// Small byte arrays travel inside the JSON as base64, large ones beside it as requests that the back end answers.
// Long texts and lists travel in parts.

declare const __zideverSetUp: {
  origin: string;
  platform: string;
  bytes: string;
  service: string;
  isOwnService: boolean;
};

type Beside = Partial<Record<typeof BYTES | typeof BYTES_AT, string>>;
type Deliver = [kind: 'ok' | 'part' | 'no' | 'event', id: number | string, value: unknown[]];

interface Call {
  ok: (value: unknown) => void;
  no: (error: Error) => void;
  /** Of an answer that comes in parts. */
  soFar?: unknown;
}

const frame = globalThis as unknown as Record<string, unknown> & Window;
const say = frame['__zideverCall'];
delete frame['__zideverCall'];

const bytesOf = (value: unknown): Uint8Array | undefined => {
  if (value instanceof ArrayBuffer) return new Uint8Array(value);
  if (ArrayBuffer.isView(value)) {
    return new Uint8Array(value.buffer as ArrayBuffer, value.byteOffset, value.byteLength);
  }
  return undefined;
};

function install(post: (text: string) => void): void {
  const { parse, stringify } = JSON;
  const { fetch } = globalThis;
  /** Sends or fetches what travels beside a message. */
  const request = async (at: string, init?: RequestInit): Promise<Response> => {
    const answer = await fetch(__zideverSetUp.bytes + at, init);
    if (!answer.ok) throw new Error('数据传输中断，请重试');
    return answer;
  };
  const waiting = new Map<number, Call>();
  const listeners = new Map<string, Set<{ run: (...args: unknown[]) => void }>>();
  let last = 0;
  /** Set while large bytes of a message are still on their way: what comes later has to wait its turn. */
  let before: Promise<void> | undefined;

  async function speak(id: number, channel: string, args: unknown[]): Promise<void> {
    const large: Promise<Response>[] = [];
    const beside = (body: BodyInit): string => {
      const at = crypto.randomUUID();
      large.push(request(at, { method: 'POST', body }));
      return at;
    };
    const plain = (_key: string, value: unknown): unknown => {
      const bytes = bytesOf(value);
      if (!bytes) {
        if (typeof value === 'function' || typeof value === 'symbol') {
          throw new TypeError('only plain data can cross the bridge');
        }
        return value;
      }
      if (bytes.length < LARGE_BYTES) return { [BYTES]: bytes.toBase64() };
      return { [BYTES_AT]: beside(bytes as BodyInit) };
    };
    const messages = needsParts(args)
      ? [...Array.from(toParts(args), (part) => [0, '~part', part]), [id, channel, []]]
      : [[id, channel, args]];
    // All are written before the first goes, so that the back end gets the whole call or nothing of it.
    const texts = messages.map((message) => stringify(message, plain));
    if (large.length > 0) await Promise.all(large);
    for (const text of texts) post(text);
  }

  /** What travelled beside the text is in its place once `large` has settled. */
  function unpack(text: string): { value: unknown; large: Promise<void>[] } {
    const large: Promise<void>[] = [];
    function restore(this: Record<string, unknown>, key: string, part: unknown): unknown {
      if (part === null || typeof part !== 'object') return part;
      const { [BYTES]: base64, [BYTES_AT]: at } = part as Beside;
      if (base64 !== undefined) return Uint8Array.fromBase64(base64);
      if (at === undefined) return part;
      const fill = async (): Promise<void> => {
        this[key] = new Uint8Array(await (await request(at)).arrayBuffer());
      };
      large.push(fill());
      return null;
    }
    // Looking at every value makes long lists slow; most messages hold nothing to restore.
    return { value: parse(text, text.includes('\\u0000') ? restore : undefined), large };
  }

  function receive(text: string): void {
    const { value, large } = unpack(text);
    const message = value as Deliver;
    if (large.length === 0 && !before) {
      deliver(...message);
      return;
    }
    const turn = Promise.allSettled([before, ...large]).then((parts) => {
      const lost = parts.find((part) => part.status === 'rejected');
      if (lost) deliver('no', message[1], [(lost.reason as Error).message]);
      else deliver(...message);
      if (before === turn) before = undefined;
    });
    before = turn;
  }

  function deliver(kind: Deliver[0], id: number | string, value: unknown[]): void {
    if (kind === 'event') {
      for (const { run } of listeners.get(`${id}`) ?? []) {
        try {
          run(...value);
        } catch (error) {
          reportError(error);
        }
      }
      return;
    }
    const call = waiting.get(Number(id));
    if (!call) return;
    if (kind === 'part') {
      call.soFar = withPart(call.soFar, value as Part);
      return;
    }
    waiting.delete(Number(id));
    if (kind === 'ok') call.ok(value.length > 0 ? value[0] : call.soFar);
    else call.no(new Error(`${value[0]}`));
  }

  const invoke = (channel: string, args: unknown[]): Promise<unknown> =>
    new Promise((ok, no) => {
      last += 1;
      const id = last;
      waiting.set(id, { ok, no });
      speak(id, channel, args).catch((error: Error) => {
        waiting.delete(id);
        no(isTooDeep(error) ? new Error(TOO_DEEP) : error);
      });
    });

  const listen = (channel: string, run: (...args: unknown[]) => void): (() => void) => {
    const entry = { run };
    const all = listeners.get(channel) ?? new Set();
    if (!listeners.has(channel)) void speak(0, '~listens', [channel]);
    listeners.set(channel, all.add(entry));
    return () => void all.delete(entry);
  };

  const build = (rows: Rows): Record<string, unknown> =>
    Object.fromEntries(
      Object.entries(rows).map(([member, row]) => {
        if (!isRow(row)) return [member, Object.freeze(build(row))];
        const { channel } = row;
        if (row.kind === 'event') {
          return [member, (run: (...args: unknown[]) => void) => listen(channel, run)];
        }
        const { kind, pack = (...args: unknown[]) => args } = row;
        return [
          member,
          kind === 'call'
            ? (...args: unknown[]) => invoke(channel, pack(...args))
            : (...args: unknown[]) => void speak(0, channel, pack(...args)).catch(reportError),
        ];
      }),
    );

  Object.defineProperty(frame, '__zideverDeliver', { value: receive });
  Object.defineProperty(frame, 'zideverBridge', {
    enumerable: true,
    value: Object.freeze({ ...build(bridgeRows), platform: __zideverSetUp.platform }),
  });
  Object.defineProperty(frame, 'zideverService', { value: __zideverSetUp.service });
  Object.defineProperty(frame, 'zideverOwnService', { value: __zideverSetUp.isOwnService });
  // The browser knows no smallest size, so the back end sets a window back that was drawn too small.
  let settle: ReturnType<typeof setTimeout> | undefined;
  frame.addEventListener('resize', () => {
    clearTimeout(settle);
    settle = setTimeout(() => void speak(0, '~size', [frame.outerWidth, frame.outerHeight]), 150);
  });
  // Keys that open the browser's own windows and pages. On a Mac, Ctrl edits text and Command with H hides the program.
  const mac = __zideverSetUp.platform === 'darwin';
  const keys = mac ? 'ntprsuojdg' : 'ntprsuojhdg';
  frame.addEventListener('keydown', (event) => {
    const held = mac ? event.metaKey : event.ctrlKey;
    if (event.key === 'F5' || (held && keys.includes(event.key.toLowerCase()))) {
      event.preventDefault();
    }
  });
  // A new window would flash up before it is refused, so the page's wish goes straight to the back end.
  frame.open = (url) => {
    if (url) void speak(0, '~open', [new URL(url, location.href).href]);
    return null;
  };
}

if (
  frame.top === frame.self &&
  location.origin === __zideverSetUp.origin &&
  typeof say === 'function' &&
  frame['zideverBridge'] === undefined
) {
  install(say as (text: string) => void);
}
