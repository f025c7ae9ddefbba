import { native } from '../native.ts';

/** The system's names for folders that the user or OneDrive may have moved. */
const ids = {
  documents: 'FDD39AD0-238F-46AF-ADB4-6C85480369C7',
  downloads: '374DE290-123F-4565-9164-39C4925E467B',
  desktop: 'B4BFCC3A-DB2C-424C-B029-7FE99A87C641',
};

/** As Windows keeps it in memory: the first three groups with their lowest byte first. */
export function guidBytes(guid: string): Buffer {
  const bytes = Buffer.from(guid.replaceAll('-', ''), 'hex');
  for (const [from, to] of [
    [0, 4],
    [4, 6],
    [6, 8],
  ] as const)
    bytes.subarray(from, to).reverse();
  return bytes;
}

/** Also names a folder on a drive that is away just now: the user's data must not seem to start anew elsewhere. */
const DONT_VERIFY = 0x4000;

export function knownFolder(folder: keyof typeof ids): string | undefined {
  const koffi = native();
  const ask = koffi
    .load('shell32.dll')
    .func(
      'int32 __stdcall SHGetKnownFolderPath(const uint8 *id, uint32 flags, void *user, _Out_ void **path)',
    );
  const free = koffi.load('ole32.dll').func('void __stdcall CoTaskMemFree(void *memory)');
  const path = [null];
  const failed = ask(guidBytes(ids[folder]), DONT_VERIFY, null, path) !== 0;
  try {
    return failed ? undefined : koffi.decode.string16(path[0]);
  } finally {
    free(path[0]);
  }
}
