/*
 * Applies themes one after another and reads the custom properties from the root element, which
 * the steps share, so their order matters.
 */
import { expect, test } from 'vitest';
import { applySolutionTheme } from './index.ts';

const root = document.documentElement;
const colours = () =>
  ['--primary', '--ring', '--accent', '--card'].map((name) => root.style.getPropertyValue(name));

test('the page takes the colours of a solution and gives them back', () => {
  // The last value is empty because the standard theme removes `--card`.
  const standard = ['217 91% 60%', '217 91% 60%', '217 91% 60%', ''];

  applySolutionTheme('smb-operations');
  expect(colours()).toEqual(['263 70% 66%', '263 70% 66%', '263 70% 66%', '263 15% 7%']);
  expect(root.dataset['solution']).toBe('smb-operations');

  // Applied without undoing the one before: its `--card` must still go.
  const undo = applySolutionTheme('labor-dispatch');
  expect(colours()).toEqual(['38 92% 50%', '38 92% 50%', '38 92% 50%', '']);
  undo();
  expect(colours()).toEqual(standard);
  expect(root.dataset['solution']).toBeUndefined();

  applySolutionTheme(null)();
  expect(colours()).toEqual(standard);
});
