import { execFileSync } from 'node:child_process';

const LIBRARY_ALONE = `
  import { readFileSync } from 'node:fs';
  import initSqlJs from 'sql.js';
  const began = performance.now();
  const { Database } = await initSqlJs();
  const db = new Database(readFileSync(process.argv[1]));
  db.exec('PRAGMA integrity_check');
  const opened = performance.now();
  db.export();
  console.log(JSON.stringify({ opening: opened - began, saving: performance.now() - opened }));`;

/** In a process of its own, as fresh as the program's: the image read and checked, then turned into bytes again. */
export function libraryAlone(image: string): { opening: number; saving: number } {
  const args = ['--input-type=module', '--eval', LIBRARY_ALONE, image];
  return JSON.parse(execFileSync(process.execPath, args, { encoding: 'utf8' }));
}
