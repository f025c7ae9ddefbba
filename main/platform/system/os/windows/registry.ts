import { native } from '../native.ts';

const ROOTS = {
  HKCU: { name: 'HKEY_CURRENT_USER', handle: 0x8000_0001 | 0 },
  HKLM: { name: 'HKEY_LOCAL_MACHINE', handle: 0x8000_0002 | 0 },
};
const TEXT = 1;

/** Writes a text below the user's own program settings; the empty name is the key's own value. */
export function setClass(key: string, name: string, value: string): void {
  const set = native()
    .load('advapi32.dll')
    .func(
      'int32 __stdcall RegSetKeyValueW(intptr root, const char16_t *key, const char16_t *name, uint32 type, const void *data, uint32 size)',
    );
  const data = Buffer.from(`${value}\0`, 'utf16le');
  const path = `Software\\Classes\\${key}`;
  const result = set(ROOTS.HKCU.handle, path, name || null, TEXT, data, data.length) as number;
  if (result !== 0) throw new Error(`系统错误 ${result}`);
}

/** A key that is there. */
export interface RegistryKey {
  name: string;
  /** Its own text, without quotes around it; empty when it has none. */
  value: string;
}

/** Looks for a key such as `HKLM\SOFTWARE\Name`. */
export type ReadKey = (key: string) => RegistryKey | undefined;

const MAY_READ = 0x2_0019;
/** Keys of 64-bit programs and of 32-bit ones lie apart. */
const VIEWS = [0x100, 0x200];
/** The first also takes a text with names of the environment, and puts their values in. */
const [ONLY_TEXT, ONLY_NUMBER] = [0x2, 0x10];

function load() {
  const advapi32 = native().load('advapi32.dll');
  return {
    open: advapi32.func(
      'int32 __stdcall RegOpenKeyExW(intptr root, const char16_t *key, uint32 options, uint32 access, _Out_ intptr *handle)',
    ),
    read: advapi32.func(
      'int32 __stdcall RegGetValueW(intptr key, void *below, const char16_t *name, uint32 kinds, void *kind, _Out_ void *data, _Inout_ uint32 *size)',
    ),
    close: advapi32.func('int32 __stdcall RegCloseKey(intptr key)'),
  };
}
let loaded: ReturnType<typeof load> | undefined;
const library = () => (loaded ??= load());

/** Nothing for a key that isn't there. */
function inKey<Result>(
  key: string,
  read: (handle: number, name: string) => Result,
): Result | undefined {
  const [short = '', ...path] = key.split('\\');
  const root = ROOTS[short as keyof typeof ROOTS];
  const below = path.join('\\');
  for (const view of VIEWS) {
    const handle = [0];
    if (library().open(root.handle, below, 0, MAY_READ | view, handle) !== 0) continue;
    try {
      return read(handle[0]!, `${root.name}\\${below}`);
    } finally {
      library().close(handle[0]);
    }
  }
  return undefined;
}

/** The key's own value when there is no name; nothing for a value of another kind. */
function valueIn(key: number, name: string | null, kind: number): Buffer | undefined {
  const data = Buffer.alloc(0x1_0000);
  const size = [data.length];
  const failed = library().read(key, null, name, kind, null, data, size) !== 0;
  return failed ? undefined : data.subarray(0, size[0]);
}

const textIn = (key: number, name: string | null): string =>
  (valueIn(key, name, ONLY_TEXT)?.toString('utf16le') ?? '').replaceAll(/["\0]/g, '').trim();

export const readKey: ReadKey = (key) =>
  inKey(key, (handle, name) => ({ name, value: textIn(handle, null) }));

/** Administrators write some numbers as text, which Windows takes as well. */
export const readNumber = (key: string, name: string): number | undefined =>
  inKey(key, (handle) => {
    const number = valueIn(handle, name, ONLY_NUMBER)?.readUInt32LE();
    const text = textIn(handle, name);
    return number ?? (/^\d+$/.test(text) ? Number(text) : undefined);
  });
