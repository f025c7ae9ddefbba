/*
 * Runs a list of file steps in order and reports on each, so that one failure never stops the
 * rest. runFileSteps looks up every step's action in a table, awaits it, and turns a throw into a
 * failed row. Copy and rename check their source themselves, then share transfer, which checks the
 * destination, cleans its name and finds a free one. Documents and launches go to their own
 * handlers.
 */
import { copyFile, rename, rm, stat } from 'node:fs/promises';
import { join, parse, resolve } from 'node:path';
import * as z from 'zod/mini';
import type { LocalPipelineOutput, LocalPipelineResult } from '#bridge/records/local-app.ts';
import { errorMessage } from '../../support/error-message.ts';
import { SHARED } from '../../shell/generic/files.ts';
import { underFreeName } from '../../support/files/atomic-file.ts';
import { checked, isRecord, isText } from '../../support/values/checked.ts';
import {
  isAgentReadAllowed,
  isAgentWriteAllowed,
  isWritePathAllowed,
} from '../../support/guards.ts';
import { rowOf } from '../../support/values/row-of.ts';
import { handleAppLaunch } from '../launch.ts';
import { handleDocGen } from './documents.ts';
import { getExportsDir } from './exports-folder.ts';
import { usableStem } from '#bridge/rules/file-name.ts';

const MOST_STEPS = 10;
const NOT_ALLOWED = '路径不在允许的目录中';

/**
 * A missing or unusable value becomes empty text instead of a shape error, so a step without paths
 * ends in the ordinary refusal.
 */
const text = z.pipe(
  z.optional(z.unknown()),
  z.transform((value) => (isText(value) ? value : '')),
);

/** Puts a file at `wanted`, or beside what stands there. */
async function transfer(source: string, wanted: string, how: typeof move): Promise<string> {
  // Or a file could take the folder's name.
  getExportsDir();
  // Checked as given, before resolve folds any ".." and hides a link in front of it. The cleaned
  // path is checked again below, since its name may have changed.
  if (!isAgentWriteAllowed(wanted)) throw new Error(NOT_ALLOWED);
  const { dir, name, ext } = parse(resolve(wanted));
  // The ending is cleaned without its dot, which is put back here: "c.txt" is "c" plus ".txt". A
  // lone final dot is dropped, so "a." becomes "a".
  const target = join(dir, usableStem(name) + (ext.length > 1 ? `.${usableStem(ext)}` : ''));
  if (!isWritePathAllowed(dir) || !isAgentWriteAllowed(target)) throw new Error(NOT_ALLOWED);
  if (!(await stat(source)).isFile()) throw new Error('该路径不是文件');
  // A file moved onto itself would find its own name taken and end up renamed, as "a (2).txt" for
  // "a.txt".
  if (how === move && resolve(source) === target) return target;
  return underFreeName(target, SHARED, (free) => how(source, free));
}

async function move(from: string, to: string): Promise<void> {
  try {
    await rename(from, to);
  } catch (error) {
    // To another drive.
    if ((error as NodeJS.ErrnoException).code !== 'EXDEV') throw error;
    // Copy first, remove after: if the copy fails, the source is still there.
    await copyFile(from, to);
    await rm(from);
  }
}

const actions: Record<string, (params: unknown) => Promise<LocalPipelineOutput>> = {
  // Only makes sure that params is an object and keeps all its keys; handleDocGen checks them
  // itself.
  docgen: (params) => handleDocGen(checked(z.looseObject({}), params)),
  open: handleAppLaunch,
  async copy(params) {
    const { source, destination } = checked(z.object({ source: text, destination: text }), params);
    // Reading is enough for a copy, while rename asks for write access because its source
    // disappears.
    if (!isAgentReadAllowed(source)) throw new Error(NOT_ALLOWED);
    return { copied: true, source, destination: await transfer(source, destination, copyFile) };
  },
  async rename(params) {
    const { from, to } = checked(z.object({ from: text, to: text }), params);
    // This refuses every folder, and so the data folder and the allowed ones.
    if (!isAgentWriteAllowed(from)) throw new Error(NOT_ALLOWED);
    return { renamed: true, from, to: await transfer(from, to, move) };
  },
  archive: () => Promise.resolve({ success: false, archived: false, message: '归档功能开发中' }),
};

/** Each step runs whatever became of those before it. */
export async function runFileSteps(value: unknown): Promise<LocalPipelineResult> {
  const steps = checked(z.array(z.unknown()), value);
  const results: LocalPipelineResult['results'] = [];
  for (const [step, entry] of steps.slice(0, MOST_STEPS).entries()) {
    // An entry that is no record still gets a row, as an unknown action.
    const { action: name, params } = isRecord(entry) ? entry : {};
    const action = text.parse(name);
    try {
      const run = rowOf(actions, action);
      if (!run) throw new Error(`未知操作: ${action}`);
      const output = await run(params);
      // Outputs with their own success flag decide for themselves; those of copy and rename have
      // none and count as done.
      results.push({ step, action, success: !('success' in output) || output.success, output });
    } catch (error) {
      results.push({ step, action, success: false, error: errorMessage(error) });
    }
  }
  const completedSteps = results.filter(({ success }) => success).length;
  return {
    success: completedSteps === steps.length,
    completedSteps,
    totalSteps: steps.length,
    results,
  };
}
