import { setTimeout as wait } from 'node:timers/promises';
import { enterWorkScreen, signIn } from '../../steps.ts';
import type { Program } from '../../window.ts';
import { memoryOf, processorTimeOf } from '../memory.ts';
import type { Figure } from '../report.ts';

/** What has just been drawn and loaded comes to an end. */
const SETTLES_MS = 20_000;
const WATCHED_MS = 20_000;

/** What the program takes while it only stands on the screen, as it does most of the day. */
export async function rest({ page, process: { pid = 0 } }: Program): Promise<Figure[]> {
  await signIn(page);
  await enterWorkScreen(page, 'ecommerce-brand-service');
  await wait(SETTLES_MS);
  const before = processorTimeOf(pid);
  await wait(WATCHED_MS);
  const share = ((processorTimeOf(pid) - before) / WATCHED_MS) * 100;
  return [
    { what: 'idle work screen, % of a processor core', value: share, aim: 2 },
    { what: 'idle work screen, MB of memory', value: memoryOf(pid), aim: 300 },
  ];
}
