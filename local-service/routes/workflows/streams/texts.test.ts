/*
 * Splitting a title at its script's word for report must give two pieces, so the word occurs once;
 * the other script's form must be absent.
 */
import { expect, test } from 'vitest';
import { textsFor } from './texts.ts';
import { WORKFLOWS } from './workflows.generated.ts';

test('a report is called one once, in the script of its solution', () => {
  for (const [address, [name]] of Object.entries(WORKFLOWS)) {
    const title = textsFor(address.split('/')[0]!).titleOf(name);
    const [word, other] = address.startsWith('hk-') ? ['報告', '报告'] : ['报告', '報告'];
    expect([title.split(word).length, title.includes(other)], title).toEqual([2, false]);
  }
});
