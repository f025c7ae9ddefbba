import { native } from '../native.ts';

const CURRENT_USER = 0x8000_0001 | 0;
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
  const result = set(CURRENT_USER, path, name || null, TEXT, data, data.length) as number;
  if (result !== 0) throw new Error(`系统错误 ${result}`);
}
