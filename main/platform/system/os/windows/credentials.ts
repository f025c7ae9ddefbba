/*
 * Keeps keys in the Windows credential store, each under a target made of the service and the id.
 * Both directions share one struct layout: `write` fills it from a plain object, while `read` gets
 * an address from the system and decodes the struct found there. A missing entry is answered with
 * undefined; other failures throw with the system's error number.
 */
import { native } from '../native.ts';
import type { KeyStore } from '../../secrets/key-store.ts';

const GENERIC = 1;
const ON_THIS_MACHINE = 2;
const NOT_FOUND = 1168;

function library() {
  const koffi = native();
  // The system reads and fills these fields by their position, so their order and widths have to
  // stay as they are.
  const credential = koffi.struct({
    flags: 'uint32',
    kind: 'uint32',
    target: 'str16',
    comment: 'str16',
    written: 'int64',
    size: 'uint32',
    secret: 'void *',
    keep: 'uint32',
    attributeCount: 'uint32',
    attributes: 'void *',
    alias: 'str16',
    user: 'str16',
  });
  const advapi32 = koffi.load('advapi32.dll');
  return {
    credential,
    write: advapi32.func('__stdcall', 'CredWriteW', 'bool', [koffi.pointer(credential), 'uint32']),
    read: advapi32.func(
      'bool __stdcall CredReadW(const char16_t *target, uint32 kind, uint32 flags, _Out_ void **found)',
    ),
    free: advapi32.func('void __stdcall CredFree(void *found)'),
    lastError: koffi.load('kernel32.dll').func('uint32 __stdcall GetLastError()'),
  };
}

/** The user's own store, which Windows keeps sealed with the sign-in. */
export function credentials(service: string): KeyStore {
  const targetOf = (id: string): string => `${service}/${id}`;
  return {
    read: (id) => {
      const { decode, view } = native();
      const { credential, read, free, lastError } = library();
      const found = [null as bigint | null];
      if (!read(targetOf(id), GENERIC, 0, found)) {
        // Fetched before anything else is called, as a later system call can replace the number.
        const code = lastError() as number;
        if (code === NOT_FOUND) return undefined;
        throw new Error(`系统错误 ${code}`);
      }
      const { secret, size } = decode(found[0], credential) as { secret: bigint; size: number };
      // `view` only looks at the system's memory. `slice` copies the key out of it, because that
      // memory is gone after `free`.
      const key = new Uint8Array(view(secret, size)).slice();
      free(found[0]);
      return key;
    },
    write: (id, key) => {
      const { write, lastError } = library();
      const entry = {
        flags: 0,
        kind: GENERIC,
        target: targetOf(id),
        written: 0,
        size: key.length,
        secret: key,
        keep: ON_THIS_MACHINE,
        attributeCount: 0,
        user: service,
      };
      if (!write(entry, 0)) throw new Error(`系统错误 ${lastError()}`);
    },
  };
}
