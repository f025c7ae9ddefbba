import { lstatSync } from 'node:fs';
import { resolve } from 'node:path';
import {
  isAgentReadAllowed,
  isAgentWriteAllowed,
  isSafeUrl,
  isWritePathAllowed,
} from '../../support/guards.ts';
import { rowOf } from '../../support/values/row-of.ts';

type Level = 2 | 3;

/** The least level at which the user is asked for these arguments. Throws for those that no consent allows. */
export type Rule = (args: string[], workingDir: string) => Level;

function refuse(arg = ''): never {
  throw new Error(`不允许以此方式使用该命令${arg && `: ${arg}`}`);
}

/** Empty, which no guard allows, where the program could take the path for another place than we do. */
const placeOf = (path: string, workingDir: string): string =>
  /^file:|(^|[/\\])\.\.([/\\]|$)/i.test(path) ? '' : resolve(workingDir, path);

function input(path: string, workingDir: string): void {
  if (!isAgentReadAllowed(placeOf(path, workingDir))) throw new Error('文件路径不在允许的目录中');
}

/** Writing over a file can't be undone. */
function output(path: string, workingDir: string): Level {
  const full = placeOf(path, workingDir);
  // The guard comes first: even a look at a network share hands it the user's sign-in.
  const standing = isAgentWriteAllowed(full) && lstatSync(full, { throwIfNoEntry: false });
  if (standing === false || standing?.isSymbolicLink())
    throw new Error('输出目录不在允许的写入目录中');
  return standing ? 3 : 2;
}

const highest = (levels: Level[]): Level => (levels.includes(3) ? 3 : 2);
const asksVersion = (args: string[]): boolean => /^(--version|-V)$/.test(args.join(' '));

export const anyUse =
  (level: Level): Rule =>
  () =>
    level;

export const verbs =
  (levels: Record<string, Level>): Rule =>
  ([verb = '']) =>
    rowOf(levels, verb.toLowerCase()) ?? refuse(verb);

/** Code that comes with the request can do anything, and so can a script that an agent may have written. */
export const python: Rule = (args, workingDir) => {
  const [script] = args;
  if (script === undefined || asksVersion(args)) return 2;
  if (script.startsWith('-')) return 3;
  input(script, workingDir);
  return isWritePathAllowed(resolve(workingDir, script)) ? 3 : 2;
};

const packageVerbs = verbs({ search: 2, list: 2, show: 2, info: 2, install: 3, upgrade: 3 });
const PACKAGE_OPTION =
  /^(-[ehqvy]|--(id|name|query|exact|version|silent|yes|scope|disable-interactivity|accept-(package|source)-agreements))$/;

/** By name from the sources that are set up: no manifest, no source and no installer switches of the agent's. */
export const packageManager: Rule = (args, workingDir) => {
  if (asksVersion(args)) return 2;
  const other = args.find((arg) =>
    arg.startsWith('-') ? !PACKAGE_OPTION.test(arg) : /[/\\]/.test(arg),
  );
  return other === undefined ? packageVerbs(args, workingDir) : refuse(other);
};

const INSTALLER_OPTION = /^([/-](q[nbr]?|quiet|passive|norestart)|(?!TRANSFORMS=|PATCH=)\w+=.*)$/i;

/** Only a package that has been downloaded, not one at an address. */
export const msiexec: Rule = ([verb = '', file = '', ...options], workingDir) => {
  if (!/^[/-](i|package)$/i.test(verb)) refuse(verb);
  if (!/\.msi$/i.test(file) || /^\w{2,}:/.test(file)) refuse(file);
  input(file, workingDir);
  const other = options.find((option) => !INSTALLER_OPTION.test(option));
  return other === undefined ? 3 : refuse(other);
};

const DOWNLOAD_OPTION = /^(-[LsSfI]+|--(location|silent|show-error|fail|head|version))$/;

/** It downloads; it sends nothing. */
export const curl: Rule = (args, workingDir) =>
  highest(
    args.map((arg, at) => {
      // In the name of the output, "#1" would stand for a piece of the address.
      if (/^(-o|--output)$/.test(args[at - 1] ?? ''))
        return /#|^-/.test(arg) ? refuse(arg) : output(arg, workingDir);
      return /^(-o|--output)$/.test(arg) || DOWNLOAD_OPTION.test(arg) || isSafeUrl(arg)
        ? 2
        : refuse(arg);
    }),
  );

export const certutil: Rule = ([verb = '', ...rest], workingDir) => {
  if (/^-hashfile$/i.test(verb) && rest[0]) {
    input(rest[0], workingDir);
    return 2;
  }
  const [address, file, ...more] = rest.filter((arg) => !/^-(f|split)$/i.test(arg));
  if (!/^-urlcache$/i.test(verb) || !isSafeUrl(address) || !file || more.length > 0) refuse(verb);
  return output(file, workingDir);
};

const OUTPUT_OPTION = /^(-o|--?outdir|--output(?:-dir)?|--export-filename)(?:=(.*))?$/is;
const RUNS_CODE = /^(macro:|vnd\.sun\.star\.script:|-env:|--?accept|--python|--batch|-[bP]$)/i;

export const officeTool: Rule = (args, workingDir) => {
  const levels = args.map((arg, at): Level => {
    const [, option, path = args[at + 1] ?? ''] = OUTPUT_OPTION.exec(arg) ?? [];
    if (option) return output(/dir$/i.test(option) ? `${path || '.'}/output` : path, workingDir);
    if (RUNS_CODE.test(arg)) return 3;
    // These tools print or convert whatever file they are given.
    if (!arg.startsWith('-')) input(arg, workingDir);
    return 2;
  });
  // Told no other place, a conversion writes into the working folder.
  const converts = args.some((arg) => /^--?(convert-to|print-to-file)/i.test(arg));
  if (converts && !args.some((arg) => /^--?outdir$/i.test(arg))) output('output', workingDir);
  return highest(levels);
};
