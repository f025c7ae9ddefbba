import type { Lifecycle } from '../platform.ts';
import { signal } from '../signal.ts';

interface LifecycleOptions extends Pick<
  Lifecycle,
  'claimInstance' | 'takeArguments' | 'onSecondInstance' | 'onOpenUrl'
> {
  ready: () => Promise<void>;
  /** From now on who starts the program has to wait until this one has gone. */
  leave: () => void;
  /** Closes what windows are left and answers when they are gone. */
  closeWindows: () => Promise<void>;
  /** Ends the browser and gives the place free. */
  end: () => Promise<void>;
}

/** What the browser's side reports. While the program quits nobody hears of it. */
interface Told {
  windowsGone: () => void;
  activated: () => void;
  failed: (error: Error) => void;
  isQuitting: () => boolean;
}

type Listener = () => void | Promise<void>;

/** Starting and quitting in order. */
export function lifecycle(setUp: LifecycleOptions): Lifecycle & Told {
  const allClosed = signal();
  const activate = signal();
  const willQuit = signal();
  const beforeQuit = new Set<Listener>();
  let quitting = false;
  let fail: (error: Error) => void;
  /** A browser can fail before the rest of the program is there to hear it. */
  const failure = new Promise<Error>((resolve) => {
    fail = resolve;
  });

  const unlessQuitting =
    <Args extends unknown[]>(tell: (...args: Args) => void) =>
    (...args: Args): void => {
      if (!quitting) tell(...args);
    };

  const quit = async (): Promise<void> => {
    setUp.leave();
    for (const listener of beforeQuit) {
      await listener();
    }
    await setUp.closeWindows();
    willQuit.emit();
    await setUp.end();
    process.exit(0);
  };

  return {
    claimInstance: setUp.claimInstance,
    takeArguments: setUp.takeArguments,
    ready: setUp.ready,
    onFailed: (listener) => void failure.then(listener),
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
      if (quitting) return;
      quitting = true;
      quit().catch((error: unknown) => {
        console.error('[Quit]', error);
        process.exit(1);
      });
    },
    exit: (code) => process.exit(code),
    windowsGone: unlessQuitting(allClosed.emit),
    activated: unlessQuitting(activate.emit),
    failed: unlessQuitting((error) => fail(error)),
    isQuitting: () => quitting,
  };
}
