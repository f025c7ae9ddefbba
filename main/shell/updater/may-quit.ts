import { mainPage } from '../../support/page-link.ts';

let answered: ((yes: boolean) => void) | undefined;

export const answerMayQuit = (yes: boolean): void => answered?.(yes);

/**
 * Whether the program may end by itself: when something is under way, the page asks the user. One that hangs gives no
 * answer, and nothing happens. Without a window there is no work to lose.
 */
export function mayQuit(): Promise<boolean> {
  const { window } = mainPage;
  if (!window) return Promise.resolve(true);
  return new Promise((resolve) => {
    answered = resolve;
    window.onClosed(() => resolve(true));
    mainPage.sendWhenListening('update:mayQuit');
  });
}
