import { native } from '../native.ts';

const OEM_CODE_PAGE = 1;

type Convert = (...args: [number, number, Buffer, number, Buffer, number]) => number;
let convert: Convert | undefined;

/**
 * What one of the system's own tools printed (`reg`, `where`, `tasklist`). On Windows they write in the OEM code page,
 * which is GBK or Big5 for our users and can't be told from UTF-8 by looking; everywhere else it is UTF-8.
 */
export function consoleText(bytes: Buffer): string {
  if (process.platform !== 'win32' || bytes.length === 0) return bytes.toString();
  convert ??= native()
    .load('kernel32.dll')
    .func(
      'int __stdcall MultiByteToWideChar(uint page, uint32 flags, const void *bytes, int size, _Out_ void *text, int room)',
    ) as Convert;
  // No code page makes more than one UTF-16 unit of a byte.
  const text = Buffer.alloc(bytes.length * 2);
  const length = convert(OEM_CODE_PAGE, 0, bytes, bytes.length, text, bytes.length);
  if (length === 0) throw new Error('无法识别系统命令的输出');
  return text.toString('utf16le', 0, length * 2);
}
