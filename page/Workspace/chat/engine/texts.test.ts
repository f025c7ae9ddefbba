/*
 * Checks that withoutIntro takes off both lines of an intro, yet leaves an answer alone that
 * merely begins with a quote.
 */
import { expect, test } from 'vitest';
import { introOf, withoutIntro } from './texts.ts';

test('an answer is taken elsewhere without its intro, and keeps a quote of its own', () => {
  const intro = introOf({ autoRouted: true, domainIntent: 'interview' } as never, '法律专家');
  expect(intro).toContain('已为你转接');
  for (const answer of ['# 报告', '> 原告诉称\n\n经审理']) {
    expect(withoutIntro(intro + answer)).toBe(answer);
    expect(withoutIntro(answer)).toBe(answer);
  }
});
