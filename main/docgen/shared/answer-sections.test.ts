/*
 * Reads the same answer twice, first in real time and then with a clock that runs too fast.
 */
import { expect, test, vi } from 'vitest';
import { answerSections, plainSection } from './answer-sections.ts';

test('an answer that takes too long to read keeps its words', () => {
  const answer = '> 甲\n\n'.repeat(30);
  expect(answerSections(answer)).not.toEqual([plainSection(answer)]);
  // Each reading adds a second, so the ten-second limit passes without waiting.
  let now = 0;
  vi.spyOn(Date, 'now').mockImplementation(() => (now += 1000));
  expect(answerSections(answer)).toEqual([plainSection(answer)]);
});
