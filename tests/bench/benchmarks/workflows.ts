/*
 * Measures how smoothly the page draws while a workflow streams long answers. It signs in, fills
 * in the workflow's form, sets the service's pace and starts it; two measurements follow each
 * other, one up to the first finished step, one up to the report.
 */
import type { RunningService } from '#local-service/server.ts';
import { enterWorkScreen, signIn } from '../../steps.ts';
import { until, type Program } from '../../window.ts';
import { longestFrame } from '../frames.ts';
import type { Figure } from '../report.ts';

export async function workflows({ page }: Program, service: RunningService): Promise<Figure[]> {
  await signIn(page);
  await enterWorkScreen(page, 'law-firm');
  await page.getByRole('button', { name: '计费结算流程' }).click();
  await page.getByRole('textbox').fill('三月的律师费');
  // Set before the start, so that the first step already has it: 50,000 characters in pieces of 20
  // are 2500 pieces, about five seconds at 500 a second.
  Object.assign(service.pace, { chunksPerSecond: 500, chunkLength: 20, answerLength: 50_000 });
  const shows = (selector: string) =>
    until(
      selector,
      () => page.evaluate((css) => document.querySelector(css) !== null, selector),
      120,
    );

  await page.getByRole('button', { name: '启动流程' }).click();
  const streaming = await longestFrame(page, async () => {
    await shows('li [aria-label=已完成]');
  });
  const report = await longestFrame(page, async () => {
    await shows('[aria-label=报告正文] blockquote');
  });
  return [
    { what: 'step of 50,000 characters: longest frame', value: streaming, aim: 50 },
    { what: 'a second one and the report of both: longest frame', value: report },
  ];
}
