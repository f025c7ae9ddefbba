import { mkdirSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';

/**
 * Puts a script in the place of a program of the system, such as its browser or its dialogs.
 * Answers the surroundings in which ours finds it.
 */
export function standIn(home: string, program: string, script: string): Record<string, string> {
  const folder = join(home, 'bin');
  mkdirSync(folder, { recursive: true });
  writeFileSync(join(folder, program), `#!/bin/sh\n${script}\n`, { mode: 0o755 });
  return { PATH: `${folder}:${process.env['PATH']}` };
}
