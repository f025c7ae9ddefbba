// Puts the local storage through hard days. Run with `npx tsx scripts/try-storage.ts [kills] [megabytes]`, as root for
// the full disk and the folder that can't be written.
import { execFileSync } from 'node:child_process';
import { chmodSync, chownSync, mkdirSync, mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { setTimeout as wait } from 'node:timers/promises';
import { killAndRestart, startWriter } from '../tests/crash/crash.ts';

const [kills = 200, megabytes = 0] = process.argv.slice(2).map(Number);
const LANES = 8;
const root = mkdtempSync(join(tmpdir(), 'kiv-trial-'));
const folder = (name: string): string => {
  const path = join(root, name);
  mkdirSync(path);
  return path;
};

function expect(holds: boolean, what: string): void {
  console.log(`${holds ? 'ok    ' : 'FAILED'} ${what}`);
  if (!holds) process.exitCode = 1;
}

/** Each lane keeps its database from one death to the next. */
async function killOften(): Promise<void> {
  const lost: number[] = [];
  let failures = 0;
  let done = 0;
  const lane = async (_: unknown, number: number): Promise<void> => {
    const documents = folder(`lane-${number}`);
    while (done < kills) {
      done += 1;
      const { due, written, found } = await killAndRestart(
        documents,
        6000 + Math.random() * 6000,
        megabytes,
      );
      const whole =
        found.sound && found.odd.length === 0 && found.last >= due && found.count === found.last;
      if (!whole) {
        failures += 1;
        console.log('FAILED', { due, written, found });
      }
      lost.push(written - found.last);
    }
  };
  await Promise.all(Array.from({ length: LANES }, lane));
  lost.sort((a, b) => a - b);
  expect(failures === 0, `${lost.length} kills, ${failures} failures`);
  console.log(`       messages lost: median ${lost[lost.length >> 1]}, most ${lost.at(-1)}`);
}

/** Writing goes on while nothing can be saved; then it is saved again, and all of it is there after a death. */
async function outage(
  name: string,
  documents: string,
  uid: number,
  begin: () => void,
  end: () => void,
) {
  const writer = startWriter(documents, { uid });
  await writer.opened;
  await wait(3000);
  begin();
  await wait(12_000);
  const during = writer.stored.length;
  expect(writer.notices.join() === '本地数据暂时无法保存', `${name}: says so once, and goes on`);
  end();
  await wait(12_000);
  expect(writer.stored.length > during && writer.notices.length === 2, `${name}: saves again`);
  const due = await writer.kill(6000);
  const after = startWriter(documents, { uid });
  const found = await after.opened;
  await after.kill();
  expect(found.sound && found.last >= due && found.odd.length === 0, `${name}: all is there`);
}

async function fullDisk(): Promise<void> {
  const disk = folder('disk');
  execFileSync('mount', ['-t', 'tmpfs', '-o', 'size=16m', 'tmpfs', disk]);
  const filler = join(disk, 'filler');
  const fill = (): void => {
    try {
      writeFileSync(filler, Buffer.alloc(16 << 20));
    } catch {
      // Full is what it should be.
    }
  };
  try {
    await outage('full disk', disk, 0, fill, () => rmSync(filler));
  } finally {
    execFileSync('umount', [disk]);
  }
}

async function unwritable(): Promise<void> {
  const NOBODY = 65_534;
  const documents = folder('documents');
  const data = join(documents, 'Kiv Zidever');
  mkdirSync(data);
  chmodSync(root, 0o755);
  for (const path of [documents, data]) chownSync(path, NOBODY, NOBODY);
  await outage(
    'unwritable folder',
    documents,
    NOBODY,
    () => chmodSync(data, 0o555),
    () => chmodSync(data, 0o755),
  );
}

try {
  if (process.getuid?.() === 0) await Promise.all([fullDisk(), unwritable()]);
  await killOften();
} finally {
  rmSync(root, { recursive: true, force: true });
}
