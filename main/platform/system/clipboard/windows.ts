/*
 * Copies what the clipboard holds out of the system's memory and hands back a function that puts
 * it there again. Both passes go through withClipboard, which opens the clipboard for a
 * short-lived window and closes it before that window is destroyed. Reading and writing reach the
 * bytes through withBytes, which unlocks them as soon as the work is done. Between the passes the
 * copy lives in this process alone.
 */
import { isHeld, whenFree } from '../../../support/files/locks.ts';
import { native } from '../os/native.ts';

const [TEXT, PICTURE, FILES] = [13, 8, 15];
/** What Office and browsers add to a text. */
const NAMED = ['HTML Format', 'Rich Text Format'];

const MOVABLE = 2;
const ONLY_FOR_MESSAGES = -3;

function load() {
  const koffi = native();
  const [user32, kernel32] = [koffi.load('user32.dll'), koffi.load('kernel32.dll')];
  return {
    makeWindow: user32.func(
      'void * __stdcall CreateWindowExW(uint32 more, const char16_t *kind, const char16_t *title, uint32 style, int x, int y, int width, int height, intptr parent, void *menu, void *program, void *data)',
    ),
    endWindow: user32.func('bool __stdcall DestroyWindow(void *window)'),
    open: user32.func('bool __stdcall OpenClipboard(void *window)'),
    close: user32.func('bool __stdcall CloseClipboard()'),
    empty: user32.func('bool __stdcall EmptyClipboard()'),
    read: user32.func('void * __stdcall GetClipboardData(uint format)'),
    write: user32.func('void * __stdcall SetClipboardData(uint format, void *memory)'),
    formatOf: user32.func('uint __stdcall RegisterClipboardFormatW(const char16_t *name)'),
    allocate: kernel32.func('void * __stdcall GlobalAlloc(uint flags, size_t size)'),
    sizeOf: kernel32.func('size_t __stdcall GlobalSize(void *memory)'),
    lock: kernel32.func('void * __stdcall GlobalLock(void *memory)'),
    unlock: kernel32.func('bool __stdcall GlobalUnlock(void *memory)'),
  };
}
/**
 * Filled at the first use, so that importing this module opens neither DLL, and shared from then
 * on.
 */
let loaded: ReturnType<typeof load> | undefined;
const library = () => (loaded ??= load());

/** The bytes in memory of the system's, as long as it is locked. */
function withBytes<Result>(memory: unknown, work: (bytes: Uint8Array) => Result): Result {
  const { lock, unlock, sizeOf } = library();
  try {
    return work(new Uint8Array(native().view(lock(memory), Number(sizeOf(memory)))));
  } finally {
    unlock(memory);
  }
}

/** Only one program has it open at a time, and only a window can write into it. */
const withClipboard = <Result>(work: () => Result): Promise<Result> =>
  whenFree(() => {
    const { makeWindow, endWindow, open, close } = library();
    const window: unknown = makeWindow(
      0,
      'Static',
      '',
      0,
      0,
      0,
      0,
      0,
      ONLY_FOR_MESSAGES,
      null,
      null,
      null,
    );
    try {
      // Thrown before the inner try: a clipboard that didn't open isn't closed, while the window
      // still goes.
      if (!open(window)) throw Object.assign(new Error(), { code: 'EBUSY' });
      try {
        // The work has to be synchronous. A promise would be handed out at once and the clipboard
        // closed while it still ran.
        return work();
      } finally {
        close();
      }
    } finally {
      endWindow(window);
    }
  }).catch((error: unknown) => {
    throw isHeld(error) ? new Error('剪贴板正被其他程序占用，请稍后重试') : error;
  });

/** Text with its looks, a picture or files, as they are. */
export async function keepOnWindows(): Promise<() => Promise<void>> {
  const { read, write, empty, formatOf, allocate } = library();
  const formats = [TEXT, PICTURE, FILES, ...NAMED.map((name) => formatOf(name) as number)];
  const kept = await withClipboard(() =>
    formats.flatMap((format) => {
      const memory: unknown = read(format);
      // The memory belongs to the clipboard, so slice copies it before the clipboard closes. A
      // format that isn't there gives null and leaves no entry.
      return memory ? [{ format, data: withBytes(memory, (bytes) => bytes.slice()) }] : [];
    }),
  );
  return () =>
    withClipboard(() => {
      // Emptying makes this window the owner, which it must be before it writes. If nothing was
      // kept, the clipboard is simply left empty.
      empty();
      for (const { format, data } of kept) {
        const memory: unknown = allocate(MOVABLE, data.length);
        withBytes(memory, (bytes) => bytes.set(data));
        // Memory the clipboard has taken is the system's to free, so it isn't freed here.
        write(format, memory);
      }
    });
}
