/*
 * Turns a raw value into an action with the fields its kind needs, or throws a message saying what
 * is wrong. The kind is looked up first, then the value is checked against `parameters`, where
 * every field may be absent. The row in `KINDS` finally insists on what its kind cannot do without
 * and fills in defaults.
 */
import { join, resolve } from 'node:path';
import * as z from 'zod/mini';
import type { RpaAction } from '#bridge/automation/rpa.ts';
import { checked } from '../../support/values/checked.ts';
import { isFileWriteAllowed } from '../../support/guards.ts';
import { rowOf } from '../../support/values/row-of.ts';
import { kindOf } from '../shared/kind-of.ts';
import { getRpaScriptsDir } from './python/run.ts';

const number = z.nullish(z.number());
const text = z.nullish(z.string());
const point = z.object({ x: z.number(), y: z.number() });
const parameters = z.object({
  x: number,
  y: number,
  text,
  keys: z.nullish(z.array(z.string())),
  scrollAmount: number,
  savePath: text,
  imagePath: text,
  confidence: z.nullish(z.number().check(z.gte(0), z.lte(1))),
  waitSeconds: z.nullish(z.number().check(z.gte(0))),
});

type Given = z.infer<typeof parameters>;

/**
 * Checks again more strictly: `{ x: 1 }` passes `parameters` but fails here on y.
 */
const atPoint = (given: Given) => checked(point, given);

function screenshotPath({ savePath }: Given): string {
  if (!savePath) return join(getRpaScriptsDir(), `screenshot_${Date.now()}.png`);
  if (!isFileWriteAllowed(savePath)) throw new Error('保存路径不在允许写入的目录中');
  return resolve(savePath);
}

/** For each kind: what the script needs, with the defaults filled in. */
const KINDS: Record<RpaAction['type'], (given: Given) => Partial<RpaAction>> = {
  click: atPoint,
  doubleClick: atPoint,
  rightClick: atPoint,
  moveTo: atPoint,
  type: (given) => ({ text: given.text ?? '' }),
  hotkey: ({ keys }) => {
    if (!keys?.length) throw new Error('未指定热键');
    return { keys };
  },
  // An x that is absent, null or 0 leaves the pointer where it is, and y is ignored; with another
  // x, y is required.
  scroll: (given) => ({
    scrollAmount: given.scrollAmount ?? 0,
    ...(given.x ? atPoint(given) : {}),
  }),
  screenshot: (given) => ({ savePath: screenshotPath(given) }),
  locateOnScreen: ({ imagePath, confidence }) => {
    if (!imagePath) throw new Error('未指定模板图片');
    // A confidence of 0 also becomes 0.8.
    return { imagePath, confidence: confidence || 0.8 };
  },
  wait: ({ waitSeconds }) => ({ waitSeconds: waitSeconds ?? 1 }),
  alert: (given) => ({ text: given.text || '提示' }),
};

/** An action as the script takes it. Throws what is wrong with it. */
export function prepareAction(action: unknown): RpaAction {
  const type = kindOf(action) as RpaAction['type'];
  const prepare = rowOf(KINDS, type);
  if (!prepare) throw new Error(`未知操作: ${type}`);
  const given = checked(parameters, action);
  // The prepared fields come last, so that a wait without seconds ends up with 1 and not
  // undefined.
  return { type, waitSeconds: given.waitSeconds ?? undefined, ...prepare(given) };
}
