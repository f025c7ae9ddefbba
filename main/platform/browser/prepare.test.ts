/*
 * Checks how `measure` repeats its question, with a scripted `call` in place of the browser.
 */
import { expect, test, vi } from 'vitest';
import { measure } from './prepare.ts';

const navigated = new Error('Inspected target navigated or closed');

// The first call fails and the second answers without a value; both lead to another try, and the
// third gives the screen.
test('a page that navigates while it is measured is measured again', async () => {
  const screen = [0, 0, 1366, 728, 32];
  const call = vi
    .fn()
    .mockRejectedValueOnce(navigated)
    .mockResolvedValueOnce({ result: {} })
    .mockResolvedValue({ result: { value: screen } });
  expect(await measure({ closed: false }, call)).toEqual(screen);
});

test('a closed window is not asked again', async () => {
  const call = vi.fn().mockRejectedValue(navigated);
  await expect(measure({ closed: true }, call)).rejects.toBe(navigated);
  expect(call).toHaveBeenCalledOnce();
});
