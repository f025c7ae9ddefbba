/*
 * Checks how texts become combinations on each system, and which are refused.
 */
import { expect, test } from 'vitest';
import { parseKeys } from './keys.ts';

test.each([
  ['CommandOrControl+Shift+M', 'win32', { modifiers: ['control', 'shift'], key: 'm' }],
  ['CommandOrControl+Shift+Space', 'darwin', { modifiers: ['meta', 'shift'], key: 'space' }],
  ['Alt+Super+1', 'linux', { modifiers: ['alt', 'meta'], key: '1' }],
])('%s on %s', (text, system, keys) => {
  expect(parseKeys(text, system)).toEqual(keys);
});

// A modifier without a key, an unknown modifier, and an empty key.
test.each(['Shift', 'Hyper+A', ''])('%s is no shortcut', (text) => {
  expect(() => parseKeys(text)).toThrow('no shortcut');
});
