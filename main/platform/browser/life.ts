/*
 * Puts the start and the end of the program in order around a browser whose actions come in as
 * callbacks. Starting is passed straight through, while quitting is run here: the listeners first,
 * then the windows, then the browser, then the process. `quit` and `windowsGone` share the
 * `quitting` flag, so windows that go because of the quit are not reported as all closed.
 */
import type { Life } from '../platform.ts';
import { signal } from '../signal.ts';

export interface LifeSetUp extends Pick<Life, 'claimInstance' | 'onSecondInstance' | 'onOpenUrl'> {
  ready: () => Promise<void>;
  /** Closes what windows are left and answers when they are gone. */
  closeWindows: () => Promise<void>;
  /** Ends the browser. */
  end: () => Promise<void>;
}

/** What the browser's side reports. */
interface Told {
  windowsGone: () => void;
  failed: (error: Error) => void;
}

type Listener = () => void | Promise<void>;

/** Starting and quitting in order. */
export function life(setUp: LifeSetUp): Life & Told {
  const allClosed = signal();
  const activate = signal();
  const willQuit = signal();
  const failed = signal<[Error]>();
  const beforeQuit = new Set<Listener>();
  let quitting = false;

  const quit = async (): Promise<void> => {
    // A listener that throws skips the steps after it: `quit` below catches the error and ends the
    // process with code 1.
    for (const listener of beforeQuit) {
      // oxlint-disable-next-line no-await-in-loop -- one after the other
      await listener();
    }
    await setUp.closeWindows();
    willQuit.tell();
    await setUp.end();
    process.exit(0);
  };

  return {
    claimInstance: setUp.claimInstance,
    ready: setUp.ready,
    onFailed: failed.listen,
    onSecondInstance: setUp.onSecondInstance,
    onOpenUrl: setUp.onOpenUrl,
    onActivate: activate.listen,
    onWindowAllClosed: allClosed.listen,
    onBeforeQuit: (listener) => {
      beforeQuit.add(listener);
      return () => void beforeQuit.delete(listener);
    },
    onWillQuit: willQuit.listen,
    quit: () => {
      // A second call while the first is still waiting must not run the listeners again.
      if (quitting) return;
      quitting = true;
      quit().catch((error: unknown) => {
        console.error('[Quit]', error);
        process.exit(1);
      });
    },
    exit: (code) => process.exit(code),
    failed: failed.tell,
    windowsGone: () => {
      if (!quitting) allClosed.tell();
    },
  };
}
