import { act, type ReactNode } from 'react';
import { createRoot } from 'react-dom/client';
import { expect, onTestFinished } from 'vitest';

/** Shows something as the program does, until the test is over. What it answers shows something else in its place. */
export async function mount(node: ReactNode): Promise<(next: ReactNode) => Promise<void>> {
  Object.assign(globalThis, { IS_REACT_ACT_ENVIRONMENT: true });
  const place = document.body.appendChild(document.createElement('div'));
  const root = createRoot(place);
  onTestFinished(async () => {
    await act(async () => root.unmount());
    place.remove();
  });
  const show = (next: ReactNode): Promise<void> => act(async () => root.render(next));
  await show(node);
  return show;
}

export const shown = (): string => document.body.textContent ?? '';

/** For what comes by itself: code that is fetched, answers of the service. */
export async function eventually(expectation: () => void): Promise<void> {
  for (const end = performance.now() + 30_000; ;) {
    await act(() => new Promise((next) => setTimeout(next, 10)));
    try {
      expectation();
      return;
    } catch (error) {
      if (performance.now() > end) throw error;
    }
  }
}

function find<Found extends HTMLElement>(selector: string, name: string): Found {
  const found = [...document.querySelectorAll<Found>(selector)].find(
    (one) => (one.getAttribute('aria-label') ?? one.textContent) === name,
  );
  if (!found) throw new Error(`nothing called ${name} in: ${shown()}`);
  return found;
}

/**
 * Presses a button, a tab or a switch by its name, and `within` what the selector names. As a user does, it reads a
 * question before it answers.
 */
export async function press(name: string, within = ''): Promise<void> {
  const pressable = ['button', '[role=switch]'].map((kind) => `${within} ${kind}`);
  const target = () => find(pressable.join(), name);
  const isUnread = () => target().matches('[aria-disabled=true]');
  if (isUnread()) await eventually(() => expect(isUnread()).toBe(false));
  await act(async () => {
    const button = target();
    // Tabs listen for the mouse, not for the click.
    button.dispatchEvent(new MouseEvent('mousedown', { bubbles: true }));
    button.click();
  });
}

/** An input, a text area or a select by its label. */
export function field(label: string): HTMLInputElement {
  const named = [...document.querySelectorAll<HTMLInputElement>('input, textarea, select')].find(
    (one) => one.getAttribute('aria-label') === label,
  );
  if (named) return named;
  const { htmlFor } = find<HTMLLabelElement>('label', label);
  return document.getElementById(htmlFor) as HTMLInputElement;
}

/** Fills a field in as typing does; of a select it chooses the option with this value. */
export const type = (label: string, text: string): Promise<void> =>
  act(async () => {
    const input = field(label);
    // React ignores a value that was set through its own setter on the element.
    Reflect.set(Object.getPrototypeOf(input) as object, 'value', text, input);
    input.dispatchEvent(
      new Event(input.tagName === 'SELECT' ? 'change' : 'input', { bubbles: true }),
    );
  });
