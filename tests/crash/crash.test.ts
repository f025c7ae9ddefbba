/*
 * Kills four writing back ends at different ages and checks what each restart finds.
 */
import { mkdtempSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, test } from 'vitest';
import { killAndRestart } from './crash.ts';

test('a program that dies while writing loses at most its last six seconds', async () => {
  const moments = [6500, 6900, 7300, 7700];
  const lives = moments.map((ms) => killAndRestart(mkdtempSync(join(tmpdir(), 'kiv-')), ms));
  for (const { due, found } of await Promise.all(lives)) {
    expect(due).toBeGreaterThan(0);
    // Ids are unique and count from one, so a count equal to the highest means no gaps.
    expect(found).toMatchObject({ sound: true, odd: [], count: found.last });
    expect(found.last).toBeGreaterThanOrEqual(due);
  }
});
