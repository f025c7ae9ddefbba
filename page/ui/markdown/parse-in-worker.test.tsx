import { act } from 'react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { mount, shown } from '#page/testing/mount.tsx';
import MarkdownText from './MarkdownText.tsx';
import type { Block } from './names.ts';
import { parseBlock } from './parse-block.ts';

/** What threads were asked for, and the way to answer. */
let asked: { text: string; answer: () => void }[] = [];
let ended = 0;

class Thread extends EventTarget {
  postMessage(block: Block): void {
    const answer = () =>
      this.dispatchEvent(new MessageEvent('message', { data: parseBlock(block) }));
    asked.push({ text: block.text, answer });
  }
  terminate(): void {
    ended += 1;
  }
}

beforeEach(() => {
  asked = [];
  ended = 0;
  vi.useFakeTimers();
  vi.stubGlobal('Worker', Thread);
});
afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

const table = (rows: number) => `| 项 | 额 |\n|---|---|\n${'| **甲** | 1 |\n'.repeat(rows)}`;
const drawnRows = () => document.querySelectorAll('tbody tr').length;
const answer = (at: number) => act(async () => asked[at]!.answer());

test('a long table is read beside the window; while it grows, what was read last stays', async () => {
  const show = await mount(<MarkdownText text={table(400)} />);
  expect([drawnRows(), shown()]).toEqual([0, table(400)]);
  await answer(0);
  expect(drawnRows()).toBe(400);

  await show(<MarkdownText text={table(401)} />);
  await show(<MarkdownText text={table(402)} />);
  await show(<MarkdownText text={table(403)} />);
  expect(drawnRows()).toBe(400);
  await answer(1);
  expect(drawnRows()).toBe(401);
  await answer(2);
  expect(drawnRows()).toBe(403);
  expect(asked).toHaveLength(3);
});

test('a text without end stays as it was written, and doesn’t keep the next one waiting', async () => {
  const endless = table(500);
  const show = await mount([
    <MarkdownText key={1} text={endless} />,
    <MarkdownText key={2} text={table(600)} />,
  ]);
  await act(async () => void vi.advanceTimersByTime(5000));
  expect(ended).toBe(1);
  await answer(1);
  expect(drawnRows()).toBe(600);
  await show(<MarkdownText key={1} text={`${endless}还有`} />);
  expect(shown()).toBe(`${endless}还有`);
  expect(asked).toHaveLength(2);
});
