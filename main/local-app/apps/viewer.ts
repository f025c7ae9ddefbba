import { realpathSync } from 'node:fs';
import { parse } from 'node:path';
import { getExportsDir } from '../files/exports-folder.ts';
import { listedCommand } from '../commands/whitelist.ts';
import { installedProgram } from './find-app.ts';

/** Programs that run the file they are given, with the version that some have in their name. */
const INTERPRETER =
  /^(pythonw?|pyw?|pypy|node|deno|bun|perl|ruby|php|lua|tclsh|wish|java|javaw|osascript|[a-z]*sh|cmd|pwsh|powershell|[wc]script|mshta|rundll32|regsvr32|env|xargs|busybox|sudo)[\d.-]*$/i;

/** Throws when the program that bears a viewer's name is another one, or when the arguments would make it run code. */
export function checkViewer(name: string, args: unknown[]): void {
  const program = installedProgram(name);
  const real = program && parse(realpathSync(program));
  const runsFiles = real && INTERPRETER.test(/\.exe$/i.test(real.ext) ? real.name : real.base);
  const isText = (arg: unknown): arg is string => typeof arg === 'string';
  if (runsFiles || listedCommand(name)?.rule(args.filter(isText), getExportsDir()) === 3)
    throw new Error(`不允许以此方式用 ${name} 打开文件`);
}
