/*
 * Binds the parts of Xlib that the Linux code needs and keeps its errors from ending the program.
 * Signatures in `calls` become both the functions in `call` and their type. Refused requests are
 * only counted, and a broken connection is reported to whoever opened it through `lost`.
 */
import { native } from '../native.ts';

const calls = [
  'ulong XDefaultRootWindow(void *display)',
  'int XConnectionNumber(void *display)',
  'ulong XInternAtom(void *display, const char *name, int existing)',
  'int XGetWindowProperty(void *display, ulong window, ulong name, long from, long count, int remove, ulong type, _Out_ ulong *found, _Out_ int *format, _Out_ ulong *items, _Out_ ulong *rest, _Out_ void **data)',
  'int XChangeProperty(void *display, ulong window, ulong name, ulong type, int format, int mode, const void *data, int count)',
  'int XSendEvent(void *display, ulong window, int propagate, long mask, const void *event)',
  'int XMapWindow(void *display, ulong window)',
  'int XWithdrawWindow(void *display, ulong window, int screen)',
  'ulong XCreateSimpleWindow(void *display, ulong parent, int x, int y, uint width, uint height, uint border, ulong colour, ulong background)',
  'int XSelectInput(void *display, ulong window, long events)',
  'int XSetSelectionOwner(void *display, ulong selection, ulong window, ulong time)',
  'ulong XGetSelectionOwner(void *display, ulong selection)',
  'int XConvertSelection(void *display, ulong selection, ulong target, ulong property, ulong window, ulong time)',
  'int XFree(void *data)',
  'int XSync(void *display, int discard)',
  'int XPending(void *display)',
  'int XNextEvent(void *display, _Out_ void *event)',
  'ulong XStringToKeysym(const char *name)',
  'uint8 XKeysymToKeycode(void *display, ulong symbol)',
  'int XGrabKey(void *display, int code, uint modifiers, ulong window, int owner, int pointer, int keyboard)',
  'int XUngrabKey(void *display, int code, uint modifiers, ulong window)',
  'int XQueryPointer(void *display, ulong window, _Out_ ulong *root, _Out_ ulong *child, _Out_ int *x, _Out_ int *y, _Out_ int *inX, _Out_ int *inY, _Out_ uint *buttons)',
  'int XCloseDisplay(void *display)',
] as const;

/**
 * Takes what stands between the first space and the bracket: `int XSync(void *display, int
 * discard)` gives `XSync`. A function that returns a pointer would get its star into the name, so
 * it doesn't fit in this list.
 */
type Name = (typeof calls)[number] extends `${string} ${infer Rest}(${string}` ? Rest : never;

export interface Library {
  open: (lost: () => void) => { display: bigint; close: () => void } | undefined;
  call: Record<Name, (...values: unknown[]) => number>;
  /** How many requests the window system has refused so far. */
  refused: () => number;
}

/**
 * One for the process, as Xlib's error handlers are. Binding anew would replace them, and earlier
 * holders would watch a count that no longer grows.
 */
let library: Library | undefined;

export function libX11(): Library {
  if (library) return library;
  const koffi = native();
  const x11 = koffi.load('libX11.so.6');
  const handler = (result: 'int' | 'void', values: number, run: () => number | void): bigint =>
    koffi.register(run, koffi.pointer(koffi.proto(result, Array(values).fill('void *'))));

  // On its own the library ends the whole program when a window closes too early or the session ends.
  let refused = 0;
  // Errors arrive later than the request that caused them. Callers therefore compare the count
  // before and after an `XSync`, as `allows` of the display does.
  const refuse = handler('int', 2, () => {
    refused += 1;
    return 0;
  });
  x11.func('void *XSetErrorHandler(void *handler)')(refuse);
  // When this handler returns, Xlib goes on to the display's exit handler, which ends the process
  // unless `onLost` has set another.
  x11.func('void *XSetIOErrorHandler(void *handler)')(handler('int', 1, () => 0));

  const XOpenDisplay = x11.func('void *XOpenDisplay(const char *name)');
  const onLost = x11.func('void XSetIOErrorExitHandler(void *display, void *handler, void *data)');
  // The pattern finds the same names at run time as `Name` does for the types.
  const named = calls.map((line) => [/(\w+)\(/.exec(line)?.[1], x11.func(line)]);
  const call = Object.fromEntries(named) as Library['call'];
  library = {
    call,
    refused: () => refused,
    open: (lost) => {
      // Null means the display named in the environment.
      const display = XOpenDisplay(null) as bigint | null;
      if (display === null) return undefined;
      // Each connection has its own callback, so a loss reaches only the one concerned.
      const tell = handler('void', 2, lost);
      onLost(display, tell, null);
      return {
        display,
        close: () => {
          // Closing still talks to the server and can find the connection broken, so the callback
          // must outlive it.
          call.XCloseDisplay(display);
          koffi.unregister(tell);
        },
      };
    },
  };
  return library;
}
