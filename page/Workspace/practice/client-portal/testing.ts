/*
 * Gives the portal's tests their ways to press buttons and keys, each wrapped in `act` so that
 * React's updates are applied before the test goes on.
 */
import { act } from 'react';
import { field } from '#page/testing/mount.tsx';
import { settled } from '#page/testing/open-panel.tsx';

export const PORTAL = '/api/v1/client-portal';

/** Presses the first button whose text begins so, and waits for nothing. */
export const pressRow = (start: string) =>
  act(async () => {
    const button = [...document.querySelectorAll('button')].find(({ textContent }) =>
      textContent.startsWith(start),
    );
    // Fails here with the text sought, not later on a missing element.
    if (!button) throw new Error(`no button begins with ${start}`);
    // `click()` fires no mousedown of its own, so handlers listening for that need this event
    // first.
    button.dispatchEvent(new MouseEvent('mousedown', { bubbles: true }));
    button.click();
  });

/**
 * Presses one after another, settling between, since a later button may appear only through an
 * earlier press.
 */
export async function open(...starts: string[]): Promise<void> {
  for (const start of starts) {
    await pressRow(start);
    await settled();
  }
}

export const pressKey = (label: string, key: string, more: KeyboardEventInit = {}) =>
  act(
    async () =>
      void field(label).dispatchEvent(
        new KeyboardEvent('keydown', { key, bubbles: true, ...more }),
      ),
  );
