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

/** Runs `reg` and answers what it printed; nothing when it failed. */
type Reg = (args: string[]) => Promise<string | undefined>;

/** What `reg` prints about a key's own value; nothing without such a key. Those of 32-bit programs lie apart. */
export async function queryKey(key: string, reg: Reg): Promise<string | undefined> {
  for (const view of [[], ['/reg:32']]) {
    const printed = (await reg(['query', key, '/ve', ...view]))?.trim();
    if (printed) return printed;
  }
  return undefined;
}

/** The path in what `queryKey` answers. A value that is not set is printed as a translated remark in brackets. */
export function pathIn(printed = ''): string | undefined {
  const value = /REG_(?:EXPAND_)?SZ[ \t]+"?([^"\r\n]+)/i.exec(printed)?.[1]?.trim();
  if (!value || /^[(（].*[)）]$/.test(value)) return undefined;
  return value.replaceAll(/%([^%]+)%/g, (whole, name: string) => process.env[name] ?? whole);
}
