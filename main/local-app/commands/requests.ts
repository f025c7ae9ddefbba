/*
 * Turns an agent's request into one run of a listed program. `handleCliExec` counts the request,
 * checks its shape and hands it to `askAndRun`, which checks command, arguments, folder and rule,
 * finds the program, and runs it after the user's consent. What `askAndRun` throws comes back as
 * an answer with `success: false`.
 */
import { resolve } from 'node:path';
import * as z from 'zod/mini';
import type { CommandRunResult } from '#bridge/records/local-app.ts';
import { attempt } from '../../platform/register.ts';
import { checked } from '../../support/values/checked.ts';
import { ipcRateLimit, isAgentReadAllowed } from '../../support/guards.ts';
import { installedProgram } from '../apps/find-app.ts';
import { CANCELLED, requestUserConfirm, SECURITY_DESCRIPTIONS } from '../confirm.ts';
import { getExportsDir } from '../files/exports-folder.ts';
import { execCommand, notInstalled } from './run.ts';
import { listedCommand, validateArgs } from './whitelist.ts';

/**
 * `args` may hold anything here, so that a number among them is refused by `validateArgs` as an
 * answer instead of failing the call.
 */
const schema = z.object({
  command: z.string(),
  args: z.array(z.unknown()),
  securityLevel: z.nullish(z.number()),
  timeout: z.nullish(z.number().check(z.minimum(0))),
  workingDir: z.nullish(z.string()),
});

interface Wanted {
  level: number;
  timeout?: number;
  workingDir?: string;
}

/** So that the user sees where each argument ends. */
const quoted = (arg: string): string => `"${arg.replaceAll('"', '\\"')}"`;

/** The only way from an agent's request to a program. Throws what it refuses. */
export async function askAndRun(
  command: string,
  args: unknown[],
  wanted: Wanted,
): Promise<CommandRunResult> {
  const listed = listedCommand(command);
  if (!listed) throw new Error(`命令不在白名单中: ${command}`);
  if (!validateArgs(args)) throw new Error('参数包含不允许的字符');
  const folder = resolve(wanted.workingDir ?? getExportsDir());
  if (!isAgentReadAllowed(folder)) throw new Error('工作目录不在允许的目录中');
  // The request can raise the level but not lower it: rule 2 with wanted 3 gives 3, rule 3 with
  // wanted 0 gives 3, and rule 2 with wanted 0 stays at 2.
  const level = listed.rule(args, folder) === 3 || wanted.level >= 3 ? 3 : 2;
  // Looked up by the listed name, since `command` may be written as `WHICH.EXE`.
  const program = installedProgram(listed.name);
  if (!program) return notInstalled(command);

  const description = `执行命令: ${[command, ...args.map(quoted)].join(' ')}`;
  const consent = await requestUserConfirm(
    level,
    description,
    `安全等级: ${SECURITY_DESCRIPTIONS[level]}`,
  );
  return consent ? execCommand(program, args, level, wanted.timeout, folder) : CANCELLED;
}

/** `request` is a `CliExecRequest`. Only one of the wrong shape fails the call. */
export async function handleCliExec(request: unknown): Promise<CommandRunResult> {
  if (!ipcRateLimit('localApp:exec', 10))
    return { success: false, error: '调用频率超限，请稍后重试' };
  const { command, args, securityLevel, timeout, workingDir } = checked(schema, request);
  // A time limit of 0 or null becomes undefined, and `execCommand` then takes its default of
  // 300,000 ms.
  return attempt(() =>
    askAndRun(command, args, {
      level: securityLevel ?? 2,
      timeout: timeout || undefined,
      workingDir: workingDir || undefined,
    }),
  );
}
