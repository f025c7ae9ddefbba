import { currentAccount } from '#page/service/sign-in/account.ts';
import { isLocalId } from '#page/service/local-id.ts';
import { addToast } from '#page/ui/overlays/toasts/toasts.ts';

interface RecordOptions<Value> {
  key: string;
  /** What the user calls it, for messages: 品牌台账. */
  name: string;
  /** A zod schema, or anything else whose `parse` throws on a wrong shape. */
  schema: { parse: (value: unknown) => Value };
  /** When nothing is stored, or nothing that can be read. */
  fallback: () => Value;
  /** For what belongs to the computer: all accounts share it. */
  ofAll?: true;
}

export interface StoredRecord<Value> {
  read: () => Value;
  /** False when the storage refused; the user has then been told. */
  write: (value: Value) => boolean;
}

/** Earlier versions kept their copies of the service's lists here, and filled the storage with them. */
const OLD_COPIES = /^kiv_(docs|tasks)_/;

function unsentIn(copy: string | null): unknown[] {
  try {
    return (JSON.parse(copy ?? '[]') as { id: string; unsent?: true }[]).filter(
      ({ id, unsent }) => unsent || isLocalId(id),
    );
  } catch {
    return [];
  }
}

/** Of those copies only what the service doesn't know yet has to stay. */
function makeRoom(): void {
  for (const key of Object.keys(localStorage).filter((one) => OLD_COPIES.test(one))) {
    const unsent = unsentIn(localStorage.getItem(key));
    localStorage.removeItem(key);
    if (unsent.length > 0) localStorage.setItem(key, JSON.stringify(unsent));
  }
}

function store(key: string, text: string): void {
  try {
    localStorage.setItem(key, text);
  } catch {
    makeRoom();
    localStorage.setItem(key, text);
  }
}

/** Where the value of this account lies. One from before there were accounts goes to whoever opens it first. */
function claimKey(key: string): string {
  const account = currentAccount();
  if (account === undefined) return key;
  const own = `${key}/${account}`;
  const old = localStorage.getItem(key);
  if (old === null || localStorage.getItem(own) !== null) return own;
  // First gone, as a full storage has no room for two.
  localStorage.removeItem(key);
  try {
    localStorage.setItem(own, old);
    return own;
  } catch {
    localStorage.setItem(key, old);
    return key;
  }
}

/**
 * A JSON value in local storage, of each account its own. One that can't be read is moved to
 * `<key>.unreadable-<time>`, never overwritten.
 */
export function storedRecord<Value>(options: RecordOptions<Value>): StoredRecord<Value> {
  const { name, schema, fallback } = options;
  const place = () => (options.ofAll ? options.key : claimKey(options.key));
  /** The last text known to be valid, so that a write needn't check it again. */
  let lastValid: string | null = null;

  /** Throws when an unreadable text has to stay where it is. */
  function load(): Value {
    const key = place();
    const text = localStorage.getItem(key);
    if (text === null) return fallback();
    try {
      const value = schema.parse(JSON.parse(text));
      lastValid = text;
      return value;
    } catch {
      localStorage.setItem(`${key}.unreadable-${Date.now()}`, text);
      localStorage.removeItem(key);
      // A first read may happen while a component draws.
      queueMicrotask(() => addToast(`${name}无法读取，原数据已在本机另行保留`, 'error'));
      return fallback();
    }
  }

  return {
    read() {
      try {
        return load();
      } catch {
        return fallback();
      }
    },
    write(value) {
      try {
        const key = place();
        if (localStorage.getItem(key) !== lastValid) load();
        const text = JSON.stringify(value);
        store(key, text);
        lastValid = text;
        return true;
      } catch {
        addToast(`${name}未能保存：本机存储空间不足或不可用`, 'error');
        return false;
      }
    },
  };
}

/** A schema for the first screen's script, which does without zod: a list of records with an id, taken on trust. */
export const listWithIds = <Item extends { id: string }>() => ({
  parse(list: unknown): Item[] {
    const hasId = (item: Partial<Item> | null) => item?.id !== undefined;
    if (!Array.isArray(list) || !list.every(hasId)) throw new TypeError('not a list of records');
    return list as Item[];
  },
});
