/*
 * Weighs the scripts the page has loaded and times the answers that the bridge gives inside the
 * page. firstScreen waits for the field 邮箱, has forty questions answered, and after that lists the
 * page's scripts and gzips the same files from dist.
 */
import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { gzipSync } from 'node:zlib';
import '#bridge/page-global.ts';
import { dist, type Program } from '../../window.ts';
import type { Figure } from '../report.ts';

/** Compressed script that the page fetched before its first screen stood, the solutions' data aside. */
async function firstScript({ page }: Program): Promise<number> {
  const names = await page.evaluate(() =>
    performance
      .getEntriesByType('resource')
      .map(({ name }) => new URL(name).pathname)
      .filter((name) => name.endsWith('.js') && !name.includes('solutions')),
  );
  // Each file is compressed by itself, from disk, so the sum doesn't depend on how the page was
  // served.
  const sizes = names.map((name) => gzipSync(readFileSync(join(dist, 'page', name))).length);
  return sizes.reduce((sum, size) => sum + size, 0) / 1000;
}

/**
 * The clock runs inside the page, so the way between test and page isn't counted.
 */
const offline = ({ page }: Program) =>
  page.evaluate(async () => {
    const questions = [
      '年收入 30 万，专项扣除 3.6 万，个税多少？',
      '诉讼标的 50 万，诉讼费多少？',
      '劳动仲裁的时效是多久？',
      '增值税小规模纳税人怎么申报？',
    ];
    const times: number[] = [];
    for (let turn = 0; turn < 40; turn += 1) {
      const began = performance.now();
      // The questions take turns: turn 5 asks the second one, since 5 % 4 is 1.
      await globalThis.zideverBridge!.inference.answer(questions[turn % 4]!, 'law-firm');
      times.push(performance.now() - began);
    }
    return times;
  });

export async function firstScreen(program: Program): Promise<Figure[]> {
  await program.page.getByLabel('邮箱').waitFor();
  const [first = 0, ...later] = await offline(program);
  return [
    {
      what: 'script for the first screen, kB compressed',
      value: await firstScript(program),
      aim: 150,
    },
    { what: 'first answer without the service', value: first, aim: 300 },
    { what: 'later answers without the service, slowest', value: Math.max(...later), aim: 50 },
  ];
}
