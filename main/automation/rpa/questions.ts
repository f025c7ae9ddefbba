/*
 * Asks the user before libraries are installed, a workflow or one of its steps runs, or a single
 * action is carried out. Each question passes through `ask`, which notes the window in front,
 * shows the box and then tries to bring that window back. `agrees` reduces the answer to yes or
 * no, while a step offers three choices and also reports whether the window came back.
 */
import type { RpaWorkflow } from '#bridge/automation/rpa.ts';
import { platform, type MessageOptions } from '../../platform/index.ts';
import { mainPage } from '../../support/page-link.ts';

export const CANCELLED = '用户取消';

/** A box leaves our own window in front, where the next keys would land: the one from before is put back. */
async function ask(question: MessageOptions): Promise<{ pressed: number; frontRestored: boolean }> {
  // Must be noted before the box opens, since afterwards the box is in front.
  const restore = platform.noteForeground();
  const pressed = await platform.dialogs.message({ ...question, parent: mainPage.window });
  return { pressed, frontRestored: await restore() };
}

/** Enter and Escape both decline. */
async function agrees(question: MessageOptions, yes: string): Promise<boolean> {
  // The order counts: index 0 is the cancel button and index 1 the yes.
  const buttons = ['取消', yes];
  return (await ask({ ...question, buttons, cancel: 0 })).pressed === 1;
}

export const mayInstall = (): Promise<boolean> =>
  agrees(
    {
      kind: 'question',
      title: 'RPA 依赖安装',
      message: '安装 RPA 桌面自动化所需的 Python 依赖？',
      detail:
        '将安装: pyautogui, pywinauto, Pillow, opencv-python\n\n这些是开源 Python 库，用于桌面应用自动化操作。',
    },
    '确认安装',
  );

export function mayRun(workflow: Omit<RpaWorkflow, 'steps'>, steps: number): Promise<boolean> {
  const { name, description, confirmEachStep, timeoutSeconds } = workflow;
  const asking = confirmEachStep ? '每步将请求确认' : '开始后不再逐步确认';
  return agrees(
    {
      kind: 'warning',
      title: 'RPA 工作流确认',
      message: `即将执行 RPA 工作流: ${name}`,
      detail: `${description}\n\n共 ${steps} 步操作，${asking}。\n超时: ${timeoutSeconds}秒`,
    },
    '开始执行',
  );
}

interface Described {
  type: string;
  target?: string | null | undefined;
  text?: string | null | undefined;
}

const describe = ({ type, target, text }: Described): string =>
  `${type}${target ? ` → ${target}` : ''}${text ? ` (${text})` : ''}`;

/**
 * `frontRestored` is handed on, so the caller can refuse to send a step's input to the wrong
 * window.
 */
export async function askAboutStep(step: Described, number: number, total: number) {
  const { pressed, frontRestored } = await ask({
    kind: 'question',
    title: `RPA Step ${number}/${total}`,
    message: `下一步: ${describe(step)}`,
    buttons: ['执行', '跳过', '取消工作流'],
    cancel: 2,
  });
  // Index 2, the cancel button, lies outside the pair and so becomes `cancel`.
  return { choice: (['run', 'skip'] as const)[pressed] ?? 'cancel', frontRestored };
}

/**
 * The promise is kept rather than its result, so actions that arrive while the box is open share
 * it.
 */
let consent: Promise<boolean> | undefined;

/** Asked before the first single action. A yes holds until the program ends; after a no it is asked again. */
export async function mayAct(action: Described): Promise<boolean> {
  consent ??= agrees(
    {
      kind: 'warning',
      title: 'RPA 操作确认',
      message: '允许 Kiv Zidever 操作鼠标、键盘并读取屏幕？',
      detail: `即将执行: ${describe(action)}\n\n允许后，退出程序前的单步操作不再询问。将鼠标移到屏幕角落可中止鼠标和键盘操作。`,
    },
    '允许',
  );
  // Stays false when the box itself fails, so that a rejected promise is dropped like a no.
  let given = false;
  try {
    given = await consent;
    return given;
  } finally {
    if (!given) consent = undefined;
  }
}
