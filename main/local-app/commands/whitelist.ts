import {
  anyUse,
  certutil,
  curl,
  msiexec,
  officeTool,
  packageManager,
  python,
  verbs,
  type Rule,
} from './rules.ts';

/** Each program that agents may ask for, with what they may ask of it. */
const ALLOWED_COMMANDS: Record<string, Rule> = {
  python,
  python3: python,
  py: python,
  where: anyUse(2),
  which: anyUse(2),
  winget: packageManager,
  choco: packageManager,
  msiexec,
  curl,
  certutil,
  tasklist: anyUse(2),
  taskkill: anyUse(3),
  sc: verbs({ query: 2, queryex: 2, qc: 2, start: 3, stop: 3 }),
  reg: verbs({ query: 2 }),
  libreoffice: officeTool,
  soffice: officeTool,
  'libreoffice-cli': officeTool,
  'gimp-cli': officeTool,
  'blender-cli': officeTool,
  'inkscape-cli': officeTool,
  'kiv-calc': officeTool,
  EmStock: anyUse(2),
  hexin: anyUse(2),
  tdxw: anyUse(2),
};

/** By its bare name only: with a path, any downloaded file could take a listed name. */
export function listedCommand(command: string): { name: string; rule: Rule } | undefined {
  const wanted = command.toLowerCase().replace(/\.exe$/, '');
  const found = Object.entries(ALLOWED_COMMANDS).find(([name]) => name.toLowerCase() === wanted);
  return found && { name: found[0], rule: found[1] };
}

export const validateArgs = (args: unknown[]): args is string[] =>
  args.every((arg) => typeof arg === 'string' && arg.length <= 4096 && !/[|><;&`$]/.test(arg));
