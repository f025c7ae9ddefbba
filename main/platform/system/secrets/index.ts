/*
 * Seals texts with AES-256-GCM and opens them again, with keys that lie in the system's store or,
 * failing that, in a file. `seal` picks a key once per run through `choose`, which makes a new one
 * if the current can't be had. `unseal` reads the key's name from the text itself and looks it up
 * with `find`, in memory, then in the file, then in the store. Therefore texts under different
 * keys can exist side by side.
 */
import { createCipheriv, createDecipheriv, randomBytes } from 'node:crypto';
import { readFileSync, renameSync } from 'node:fs';
import { writeFileAtomicSync } from '#main/support/files/atomic-file.ts';
import { logger } from '../../../support/logger.ts';
import type { Secrets } from '../../platform.ts';
import type { KeyStore } from './key-store.ts';

/** Keys have names and stay: a text says which one sealed it, and none ever takes another's place. */
interface KeyFile {
  /**
   * The name of the key that new texts should use; the key itself may be in the store.
   */
  current?: string;
  /** Only those that no system store holds. */
  keys: Record<string, string>;
}

const FORM = 1;
const [ID, IV, TAG] = [8, 12, 16];
/**
 * 1 + 8 + 12 + 16 = 37 bytes come before the encrypted text: form, key name, IV and tag. Sealed
 * texts already saved depend on these lengths.
 */
const HEAD = 1 + ID + IV + TAG;
/** A store that refused is left in peace for a while: it may ask the user each time. */
const REST = 60_000;

export function secrets(file: () => string, store: KeyStore): Secrets {
  const known = new Map<string, Uint8Array>();
  // Minus infinity lets the very first question through, whatever the clock says.
  let refusedAt = -Infinity;

  const readFile = (): KeyFile => {
    try {
      return JSON.parse(readFileSync(file(), 'utf8')) as KeyFile;
    } catch (error) {
      if (error instanceof SyntaxError) {
        logger.error('Secrets', 'The key file was damaged and is kept beside the new one');
        // Moved away before anything new is written, which would otherwise replace it. A missing
        // file is normal and also gives no keys; other errors go to the caller.
        renameSync(file(), `${file()}.damaged`);
      } else if ((error as NodeJS.ErrnoException).code !== 'ENOENT') throw error;
      return { keys: {} };
    }
  };
  const writeFile = (content: KeyFile): void =>
    writeFileAtomicSync(file(), JSON.stringify(content));

  // After a refusal, further questions fail at once for a minute without reaching the store. So
  // when `find` is refused in `choose`, `make` goes straight to the file.
  const ask = <Answer>(question: () => Answer): Answer => {
    if (performance.now() - refusedAt < REST) throw new Error('系统密钥库暂时无法访问，请稍后再试');
    try {
      return question();
    } catch (error) {
      refusedAt = performance.now();
      throw new Error(`系统密钥库暂时无法访问：${(error as Error).message}`, { cause: error });
    }
  };

  const find = (id: string): Uint8Array | undefined => {
    const before = known.get(id);
    if (before) return before;
    const inFile = readFile().keys[id];
    const key = inFile ? Buffer.from(inFile, 'base64') : ask(() => store.read(id));
    if (key) known.set(id, key);
    return key;
  };

  const keepInFile = (id: string, key: Uint8Array): void => {
    // A current key that is already named stays so, and the store's key is used again by a later
    // run once the store is back.
    const { current = id, keys } = readFile();
    writeFile({ current, keys: { ...keys, [id]: Buffer.from(key).toString('base64') } });
  };

  const make = (): string => {
    const id = randomBytes(ID).toString('hex');
    const key = randomBytes(32);
    known.set(id, key);
    try {
      ask(() => store.write(id, key));
      // Reads the key back, as a store may accept it without keeping it. The error thrown here is
      // caught just below and leads to the file.
      if (!Buffer.from(ask(() => store.read(id)) ?? []).equals(key))
        throw new Error('nothing kept');
      writeFile({ ...readFile(), current: id });
    } catch (error) {
      logger.warn('Secrets', 'No system store; the key lies in a file of this user', String(error));
      keepInFile(id, key);
    }
    return id;
  };

  const choose = (): string => {
    const { current, keys } = readFile();
    try {
      if (current && find(current)) return current;
      if (current) logger.warn('Secrets', 'The system store has lost the key; a new one begins');
    } catch (error) {
      // What the old key sealed waits until the store is back; new texts get by with another key.
      logger.warn('Secrets', 'The system store is away', String(error));
      // A key from an earlier outage is used again, so that not every run without the store adds
      // another.
      const [spare] = Object.keys(keys);
      if (spare) return spare;
    }
    return make();
  };
  // Chosen at the first sealing and then kept, even if the store comes or goes during the run.
  let sealing: string | undefined;

  return {
    seal: (text) => {
      const id = (sealing ??= choose());
      // New for each text: with GCM, the same IV must not be used twice under one key.
      const iv = randomBytes(IV);
      const cipher = createCipheriv('aes-256-gcm', find(id)!, iv);
      const sealed = Buffer.concat([cipher.update(text, 'utf8'), cipher.final()]);
      const head = [Buffer.from([FORM]), Buffer.from(id, 'hex'), iv, cipher.getAuthTag()];
      return Buffer.concat([...head, sealed]).toString('base64');
    },
    unseal: (sealed) => {
      const bytes = Buffer.from(sealed, 'base64');
      // Exactly 37 bytes are allowed, since an empty text seals to the head alone.
      if (bytes[0] !== FORM || bytes.length < HEAD) throw new Error('不是由本程序加密的内容');
      const key = find(bytes.toString('hex', 1, 1 + ID));
      if (!key) throw new Error('内容由其他用户或其他电脑加密，无法解密');
      const decipher = createDecipheriv('aes-256-gcm', key, bytes.subarray(1 + ID, 1 + ID + IV));
      decipher.setAuthTag(bytes.subarray(1 + ID + IV, HEAD));
      // `final` throws if the tag doesn't fit, so no part of a changed text is returned.
      return decipher.update(bytes.subarray(HEAD), undefined, 'utf8') + decipher.final('utf8');
    },
  };
}
