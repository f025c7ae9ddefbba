/*
 * Checks the arguments for kdialog and how its exit code and output lead back to a button, for
 * named buttons and for a list.
 */
import { expect, test } from 'vitest';
import type { MessageQuestion } from './asker.ts';
import { kdialog } from './kdialog.ts';

const ask = (buttons: string[], cancel: number): MessageQuestion => ({
  kind: 'question',
  title: '',
  message: 'C:\\new <b>',
  detail: '',
  buttons,
  cancel,
});
const result = (code: number, text = '') => ({ code, text, output: Buffer.from(text), errors: '' });

test('its exit code means the button that stands in its place', () => {
  const three = ask(['取消', '保存', '不保存'], 0);
  expect(kdialog.message(three)).toEqual([
    '--title=',
    '--yesnocancel',
    '<qt>C:&#92;new &#60;b&#62;</qt>',
    '--yes-label=保存',
    '--no-label=不保存',
    '--cancel-label=取消',
  ]);
  // Closing goes last, so the order is 1, 2, 0 and the exit code is a place in it.
  expect([0, 1, 2].map((code) => kdialog.pressed(result(code), three))).toEqual([1, 2, 0]);
  const four = ask(['甲', '乙', '丙', '取消'], 3);
  // Four buttons make a list, which prints the index of the chosen line.
  expect(kdialog.pressed(result(0, '2\n'), four)).toBe(2);
  expect(kdialog.pressed(result(1), four)).toBeUndefined();
});
