import * as z from 'zod/mini';
import type { UiActionResult } from '#bridge/automation/accessibility.ts';
import { platform } from '../../platform/index.ts';
import { attempt } from '../../platform/register.ts';
import { checked } from '../../support/values/checked.ts';
import { rowOf } from '../../support/values/row-of.ts';
import { kindOf } from '../shared/kind-of.ts';
import { pause } from '../../support/timers.ts';
import { WRITE_ALLOWED_APPS } from './apps.ts';
import { stopping } from './state.ts';

const DEFAULT_WAIT_MS = 5000;
/** The pace of manual work. */
const BETWEEN_ACTIONS_MS = 300;

const text = z.nullish(z.string());
const uiAction = z.object({
  type: z.string(),
  target: text,
  text,
  key: text,
  waitMs: z.nullish(z.number()),
});

async function act(appKey: unknown, given: unknown) {
  if (!platform.uiAutomation) throw new Error('UI Automation 仅支持 Windows');
  const processes = rowOf(WRITE_ALLOWED_APPS, appKey);
  if (!processes) throw new Error(`应用 ${appKey} 不在写操作白名单中（仅安全区 ERP 允许）`);
  const action = checked(uiAction, given, '操作');
  const answer = await platform.uiAutomation(
    {
      task: 'act',
      processes,
      type: action.type,
      target: action.target ?? '',
      text: action.text ?? '',
      key: action.key ?? '',
      waitMs: action.waitMs || DEFAULT_WAIT_MS,
    },
    stopping.signal,
  );
  return answer.success ? { success: true, target: answer.target } : answer;
}

export const executeUiAction = async (
  appKey: unknown,
  action: unknown,
): Promise<UiActionResult> => ({
  action: kindOf(action),
  ...(await attempt(() => act(appKey, action))),
});

/** The first failure ends it; what was done before stays done. */
export async function executeBatchActions(
  appKey: unknown,
  actions: unknown,
): Promise<UiActionResult[]> {
  if (!Array.isArray(actions)) return [{ success: false, action: '', error: '操作列表格式不正确' }];
  const results: UiActionResult[] = [];
  for (const action of actions) {
    const result = await executeUiAction(appKey, action);
    results.push(result);
    if (!result.success) break;
    await pause(BETWEEN_ACTIONS_MS, stopping.signal);
  }
  return results;
}
