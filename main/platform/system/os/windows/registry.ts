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
/** Also takes a text with names of the environment, and puts their values in. */
const ONLY_TEXT = 0x2;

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

function textOf(key: number, name: string | null): string {
  const data = Buffer.alloc(0x1_0000);
  const size = [data.length];
  if (loaded?.read(key, null, name, ONLY_TEXT, null, data, size) !== 0) return '';
  return data.toString('utf16le', 0, size[0]).replace(/\0+$/, '');
}

export const readKey: ReadKey = (key) => {
  const [short = '', ...path] = key.split('\\');
  const root = ROOTS[short as keyof typeof ROOTS];
  const below = path.join('\\');
  loaded ??= load();
  for (const view of VIEWS) {
    const handle = [0];
    if (loaded.open(root.handle, below, 0, MAY_READ | view, handle) !== 0) continue;
    const value = textOf(handle[0]!, null);
    loaded.close(handle[0]);
    return { name: `${root.name}\\${below}`, value: value.trim().replaceAll('"', '') };
  }
  return undefined;
};
