/*
 * Finds the proxy for an address from the Windows settings of the user. `fromWindows` answers from
 * a cache by origin or starts `find`, which reads the settings through WinHTTP. Automatic
 * detection or a script is asked first; if that gives no answer, the fixed proxy and its
 * exceptions count. The native functions are loaded at the first question and then shared.
 */
import { logger } from '../../../support/logger.ts';
import { native } from '../os/native.ts';
import { asProxy } from './variables.ts';

/** As Windows writes them: `host:80`, or `http=host:80;https=host:80`, each perhaps with more to fall back on. */
export function chosenProxy(list: string, { protocol }: URL): URL | undefined {
  const entries = list.split(/[\s;]+/).filter(Boolean);
  const own = `${protocol.slice(0, -1)}=`;
  const entry =
    entries.find((one) => one.startsWith(own)) ?? entries.find((one) => !one.includes('='));
  return entry === undefined ? undefined : asProxy(entry.slice(entry.indexOf('=') + 1));
}

/** Whether the user's list of exceptions holds the host, such as `*.example.com;10.*;<local>`. */
export function isExcepted(list: string, { hostname, host }: URL): boolean {
  return list
    .toLowerCase()
    .split(/[\s;]+/)
    .some((entry) => {
      if (entry === '<local>') return !hostname.includes('.');
      // All but word characters and stars is escaped, so `*.example.com` becomes
      // `^.*\.example\.com$`. The empty entry after a last semicolon becomes `^$` and matches no
      // host.
      const plain = entry.replace(/^[a-z]+:\/\//, '').replaceAll(/[^\w*]/g, String.raw`\$&`);
      const pattern = new RegExp(`^${plain.replaceAll('*', '.*')}$`);
      return pattern.test(hostname) || pattern.test(host);
    });
}

const [DETECT, BY_SCRIPT] = [1, 2];
const OVER_DHCP_AND_DNS = 3;
const [DIRECT, NAMED] = [1, 3];

/**
 * The order and types of the fields below are the memory layout that WinHTTP reads and writes, so
 * they can't be rearranged.
 */
function load() {
  const koffi = native();
  const [winhttp, kernel32] = [koffi.load('winhttp.dll'), koffi.load('kernel32.dll')];
  const settings = koffi.struct({
    detects: 'int32',
    script: 'void *',
    proxy: 'void *',
    except: 'void *',
  });
  const question = koffi.struct({
    how: 'uint32',
    detection: 'uint32',
    script: 'str16',
    none: 'void *',
    zero: 'uint32',
    signsIn: 'int32',
  });
  const answer = koffi.struct({ access: 'uint32', proxy: 'void *', except: 'void *' });
  const free = kernel32.func('void * __stdcall GlobalFree(void *memory)');
  const open = winhttp.func(
    'void * __stdcall WinHttpOpen(const char16_t *agent, uint32 access, void *proxy, void *except, uint32 flags)',
  );
  return {
    session: open('Kiv Zidever', DIRECT, null, null, 0) as bigint,
    readSettings: winhttp.func('__stdcall', 'WinHttpGetIEProxyConfigForCurrentUser', 'bool', [
      koffi.out(koffi.pointer(settings)),
    ]),
    ask: winhttp.func('__stdcall', 'WinHttpGetProxyForUrl', 'bool', [
      'void *',
      'str16',
      koffi.pointer(question),
      koffi.out(koffi.pointer(answer)),
    ]),
    /** The text, whose memory is ours to give back. */
    take: (text: bigint | null): string => {
      if (!text) return '';
      const copy: string = koffi.decode.string16(text);
      // Only after the copy is made, and once for each pointer: the text can't be read from this
      // memory any more.
      free(text);
      return copy;
    },
  };
}
let loaded: ReturnType<typeof load> | undefined;

/** What the company's script says, which Windows fetches and runs. It may take seconds, so it does so beside us. */
async function byScript(url: URL, script: string, detects: boolean): Promise<string | undefined> {
  const { session, ask, take } = (loaded ??= load());
  // Both ways can be asked for at once: with detection and a script address, `how` is 1 | 2 = 3.
  const question = {
    how: (detects ? DETECT : 0) | (script ? BY_SCRIPT : 0),
    detection: detects ? OVER_DHCP_AND_DNS : 0,
    script: script || null,
    signsIn: 1,
  };
  const answer = { access: 0, proxy: null as bigint | null, except: null as bigint | null };
  const found = await new Promise<boolean>((resolve, reject) => {
    // Runs on another thread, so the event loop goes on. `answer` is filled only when the callback
    // comes.
    ask.async(session, url.href, question, answer, (error: Error | null, result: boolean) =>
      error ? reject(error) : resolve(result),
    );
  });
  // Undefined means that nobody answered, and `find` goes on to the fixed proxy. The empty string
  // below is an answer, namely no proxy, and ends the search.
  if (!found) return undefined;
  take(answer.except);
  const proxy = take(answer.proxy);
  return answer.access === NAMED ? proxy : '';
}

async function find(url: URL): Promise<URL | undefined> {
  const { readSettings, take } = (loaded ??= load());
  const settings = { detects: 0, script: null, proxy: null, except: null };
  if (!readSettings(settings)) return undefined;
  // Each text is taken even if it isn't needed later, since taking it also frees its memory.
  const [script, proxy, except] = [settings.script, settings.proxy, settings.except].map(take);
  const detects = settings.detects !== 0;
  const said = detects || script ? await byScript(url, script!, detects) : undefined;
  if (said !== undefined) return chosenProxy(said, url);
  return isExcepted(except!, url) ? undefined : chosenProxy(proxy!, url);
}

/** The user may change networks, and a search for a script takes its time. */
const KEPT_MS = 60_000;
/**
 * Holds promises rather than results, so that requests made during a search share it. A failed
 * search is kept as undefined for the same time.
 */
const known = new Map<string, { since: number; proxy: Promise<URL | undefined> }>();

export function fromWindows(url: URL): Promise<URL | undefined> {
  const now = performance.now();
  const kept = known.get(url.origin);
  if (kept && now - kept.since < KEPT_MS) return kept.proxy;
  const proxy = find(url).catch((error: unknown) => {
    logger.warn('Proxy', 'Windows did not tell, so there is none', String(error));
    return undefined;
  });
  known.set(url.origin, { since: now, proxy });
  return proxy;
}
