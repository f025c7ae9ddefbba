/*
 * Takes a raw value, prepares it as an action and has the Python script carry it out, turning
 * whatever is thrown on the way into a failed result. Mouse and keyboard input runs inside
 * `withinZones`, which supplies the signal that can end it; other kinds go straight to the script.
 * Text is pasted by way of the clipboard.
 */
import type { RpaAction, RpaActionResult } from '#bridge/automation/rpa.ts';
import { platform } from '../../platform/index.ts';
import { attempt } from '../../platform/register.ts';
import { ipcRateLimit } from '../../support/guards.ts';
import { kindOf } from '../shared/kind-of.ts';
import { prepareAction } from './prepare.ts';
import { runScript } from './python/run.ts';
import { CANCELLED, mayAct } from './questions.ts';
import { known } from './state.ts';
import { givesInput, withinZones } from './zones.ts';

/** Beyond what an action asks to wait: the interpreter has to start first. */
const TIMEOUT_MS = 30_000;

type Done = Omit<RpaActionResult, 'action'>;

function run(action: RpaAction, signal?: AbortSignal): Promise<Done> {
  // An action that waits 5 seconds gets 5 * 1000 + 30,000 = 35,000 ms.
  const timeout = (action.waitSeconds ?? 0) * 1000 + TIMEOUT_MS;
  return runScript<Done>({ task: 'act', action }, { timeout, signal });
}

/** Single keys would end in the list of an input method, and only Latin letters have some. */
async function paste(text: string, signal: AbortSignal): Promise<Done> {
  const { clipboard } = platform;
  // Has to come before `writeText`, or our own text would be what is kept.
  const giveBack = await clipboard.keep();
  await clipboard.writeText(text);
  try {
    const keys = [process.platform === 'darwin' ? 'command' : 'ctrl', 'v'];
    // The `await` matters: without it the clipboard would be given back before the script has
    // pasted.
    return await run({ type: 'hotkey', keys }, signal);
  } finally {
    await giveBack();
  }
}

function perform(action: RpaAction): Promise<Done> {
  if (!givesInput(action.type)) return run(action);
  return withinZones(action, (signal) =>
    action.type === 'type' ? paste(action.text ?? '', signal) : run(action, signal),
  );
}

/** `allowed` is asked once it is clear that the action could run. */
export async function executeRpaAction(
  given: unknown,
  allowed?: (action: RpaAction) => Promise<boolean>,
): Promise<RpaActionResult> {
  const result = await attempt(async () => {
    if (!known.rpaAvailable) throw new Error('RPA 依赖未安装，请先调用 rpa:installDeps');
    const action = prepareAction(given);
    if (allowed && !(await allowed(action))) throw new Error(CANCELLED);
    return perform(action);
  });
  const action = kindOf(given);
  // `||` rather than `??`, because a script that dies silently leaves an empty error.
  return result.success
    ? { ...result, action }
    : { success: false, action, error: result.error || '执行失败' };
}

/**
 * The limit comes first, so malformed actions use it up as well.
 */
export const executeSingleAction = async (action: unknown): Promise<RpaActionResult> =>
  ipcRateLimit('rpa:action', 30)
    ? executeRpaAction(action, mayAct)
    : { success: false, action: kindOf(action), error: 'RPA 操作频率超限' };

export const takeScreenshot = (): Promise<RpaActionResult> =>
  executeRpaAction({ type: 'screenshot' }, mayAct);
