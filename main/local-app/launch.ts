/*
 * Opens a file, an application, a web address or a mail draft on request. handleAppLaunch checks
 * the shape and picks the branch; each branch validates its target, tells or asks the user where
 * needed, and only then hands it to the platform. Refusals are thrown and become failed results
 * through attempt, while a declined question returns CANCELLED.
 */
import { existsSync, realpathSync } from 'node:fs';
import { basename, resolve } from 'node:path';
import * as z from 'zod/mini';
import { isViewer, MACRO_TYPES, typeOfFile } from '#bridge/records/document-types.ts';
import { mailDraft } from '#bridge/rules/mail-draft.ts';
import type { CommandRunResult } from '#bridge/records/local-app.ts';
import { platform } from '../platform/index.ts';
import { attempt } from '../platform/register.ts';
import { checked } from '../support/values/checked.ts';
import { isAgentReadAllowed, isSafeUrl } from '../support/guards.ts';
import { isSafeToOpen } from '../support/programs/open-document.ts';
import { findApp } from './apps/find-app.ts';
import { askAndRun } from './commands/requests.ts';
import { checkViewer } from './apps/viewer.ts';
import { CANCELLED, requestUserConfirm } from './confirm.ts';

/**
 * action may be anything, so an odd value is answered as an unknown operation; a missing target
 * fails the shape check.
 */
const schema = z.object({
  action: z.optional(z.unknown()),
  target: z.string(),
  args: z.nullish(z.array(z.unknown())),
  withApp: z.nullish(z.string()),
});
type Request = z.infer<typeof schema>;

async function openFile({ target, args, withApp }: Request): Promise<CommandRunResult> {
  // Comes before the test for existence, so a path outside the allowed folders gets the same
  // answer whether or not a file is there.
  if (!isAgentReadAllowed(target)) throw new Error('文件路径不在允许的目录中');
  if (!existsSync(target)) throw new Error(`文件不存在: ${basename(target)}`);
  // The system would go by the name of a link, not by what is checked here.
  const path = realpathSync.native(target);
  const description = `打开文件: ${basename(target)}`;
  if (withApp && isViewer(withApp)) {
    // The viewer gets the file first, as an absolute path, and then the caller's arguments;
    // checkViewer and askAndRun receive the same list.
    const given = [resolve(target), ...(args ?? [])];
    checkViewer(withApp, given);
    // The answer is not looked at: level 1 only gives notice, and the question comes from
    // askAndRun. Without a time limit, the viewer can stay open as long as it is used.
    await requestUserConfirm(1, description, target);
    return askAndRun(withApp, given, { level: 2, timeout: Infinity });
  }
  // A file of that name is only asked for by a press; a link of another name may not have been.
  const pressed = MACRO_TYPES.has(typeOfFile(target));
  // The resolved path is judged together with the name that was asked for: "台账.xlsm" counts as
  // pressed, the same file through a link called "发票.pdf" does not.
  if (isSafeToOpen(path, pressed)) await requestUserConfirm(1, description, target);
  else {
    const warning = `该文件不是常见的文档类型，打开它可能会运行程序：${path}`;
    if (!(await requestUserConfirm(3, description, warning))) return CANCELLED;
  }
  // Opens the resolved path, the one that was judged above.
  await platform.outside.openPath(path);
  return { success: true };
}

async function openApp(target: string): Promise<CommandRunResult> {
  const program = await findApp(target);
  if (!program) throw new Error(`未找到本机应用程序: ${target}`);
  // Shows the program that was found, and that same path is started below, so the user agrees to
  // exactly what runs.
  if (!(await requestUserConfirm(2, `启动应用: ${program}`))) return CANCELLED;
  // A Linux desktop shows a program's file in place of starting it.
  if (process.platform === 'linux') platform.outside.startDetached(program, []);
  else await platform.outside.openPath(program);
  return { success: true };
}

async function openAddress(
  address: string | undefined,
  refusal: string,
): Promise<CommandRunResult> {
  // Both address kinds arrive here already validated, with undefined standing for refused; the
  // caller supplies the words for it.
  if (!address) throw new Error(refusal);
  await platform.outside.openUrl(address);
  return { success: true };
}

const webAddress = (target: string): string | undefined =>
  /^https?:\/\//.test(target) && isSafeUrl(target) ? target : undefined;

/** `value` is an `AppLaunchRequest`. Only one of the wrong shape fails the call. */
export async function handleAppLaunch(value: unknown): Promise<CommandRunResult> {
  // Stands outside attempt, so a wrong shape rejects the promise; in a pipeline that becomes the
  // failure of its own step.
  const request = checked(schema, value);
  const { action, target } = request;
  return attempt(() => {
    switch (action) {
      case 'open_file':
        return openFile(request);
      case 'open_app':
        return openApp(target);
      case 'open_url':
        return openAddress(webAddress(target), '仅支持 http/https URL');
      case 'mailto':
        return openAddress(mailDraft(target)?.address, '无效的邮件地址');
      default:
        throw new Error(`未知操作: ${typeof action === 'string' ? action : ''}`);
    }
  });
}
