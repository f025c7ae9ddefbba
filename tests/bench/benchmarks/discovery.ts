import { mkdirSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import '#bridge/page-global.ts';
import { openEngine } from '#main/storage/database/engine.ts';
import { behaviorEvents } from '#main/storage/tables/behavior-events.ts';
import { discard, newHome, startProgram, type ProgramOptions } from '../../window.ts';
import { libraryAlone } from '../library-alone.ts';
import { median, type Figure } from '../report.ts';

const EVENTS = 100_000;

/** The worst case: all in the last week, in no order, each with a title of its own. */
async function busyWeek(home: string): Promise<string> {
  const engine = await openEngine();
  for (const statement of behaviorEvents.create) engine.exec(statement);
  engine.exec(`
    WITH RECURSIVE n(i) AS (SELECT 1 UNION ALL SELECT i + 1 FROM n WHERE i < ${EVENTS})
    INSERT INTO behavior_events (event_type, app_name, window_title, duration_ms, created_at)
    SELECT 'app_switch', 'app' || (abs(random()) % 30), '华信商贸有限公司三月进项发票台账 ' || i || '.xlsx - Excel',
      5000, strftime('%Y-%m-%dT%H:%M:%fZ', 'now', (5 * (i - ${EVENTS})) || ' seconds')
    FROM n`);
  const folder = join(home, 'Documents', 'Kiv Zidever');
  mkdirSync(folder, { recursive: true });
  const image = join(folder, 'kiv-zidever.db');
  writeFileSync(image, engine.image());
  engine.close();
  return image;
}

export async function discovery(options: ProgramOptions): Promise<Figure[]> {
  const home = newHome();
  const image = await busyWeek(home);
  const program = await startProgram({ ...options, home });
  await program.page.getByLabel('邮箱').waitFor();
  const { analysis, summary, saving, found } = await program.page.evaluate(async () => {
    const { pattern, observer, getAppInfo } = globalThis.zideverBridge!;
    // No named helpers in here: the compiler would wrap them in a function that the page lacks.
    const steps = [
      // The weekly backup of the start is not what is measured.
      () => new Promise((rested) => setTimeout(rested, 3000)),
      () => pattern.analyze(),
      () => new Promise((saved) => setTimeout(saved, 3000)),
      () => observer.appSummary(),
    ];
    const times = [];
    for (const step of steps) {
      const start = performance.now();
      const time = { took: 0, longest: 0 };
      const work = step().finally(() => (time.took = performance.now() - start));
      while (time.took === 0) {
        const began = performance.now();
        await getAppInfo();
        time.longest = Math.max(time.longest, performance.now() - began);
      }
      await work;
      times.push(time);
    }
    const { length } = await pattern.list();
    return { analysis: times[1]!, saving: times[2]!, summary: times[3]!, found: length };
  });
  await program.quit();
  const bare = median([1, 2, 3].map(() => libraryAlone(image).saving));
  discard(home);
  if (found === 0) throw new Error('the analysis found nothing');
  const waiting = 'longest wait of another call';
  return [
    { what: '100,000 events analysed', value: analysis.took },
    { what: `100,000 events analysed: ${waiting}`, value: analysis.longest, aim: 50 },
    { what: `their usage summed up: ${waiting}`, value: summary.longest, aim: 50 },
    // The library hands over an image in one piece, so it alone is the measure, as for every large image.
    { what: `their image saved: ${waiting}`, value: saving.longest, bare, aim: 1.2, asRatio: true },
  ];
}
