import { workUnderWay } from '../service/under-way.ts';
import { unsentTexts } from './unsent.ts';

/** The user has agreed, or the page is to be loaded anew. */
let leaving = false;
let asking: Promise<boolean> | undefined;

const workToLose = (): string[] => [...workUnderWay(), ...unsentTexts()];

const QUESTIONS = {
  quit: { title: '现在退出程序？', action: '退出程序' },
  update: { title: '现在重启并安装更新？', action: '重启并安装' },
  signOut: { title: '现在退出登录？', action: '退出登录' },
};

async function ask(work: string[], what: keyof typeof QUESTIONS): Promise<boolean> {
  const { askToConfirm } = await import('../ui/overlays/ask-to-confirm.tsx');
  return askToConfirm({
    ...QUESTIONS[what],
    text: '以下工作还没有完成，退出会中断：',
    points: work,
    refusal: '继续工作',
    danger: true,
  });
}

/** Asks when something is under way; nothing holds the user up that isn't named. */
export async function mayEnd(what: keyof typeof QUESTIONS): Promise<boolean> {
  const work = workToLose();
  if (work.length === 0) return true;
  asking ??= ask(work, what)
    .catch(() => true)
    .finally(() => (asking = undefined));
  return asking;
}

export async function quitProgram(): Promise<void> {
  leaving = await mayEnd('quit');
  if (leaving) globalThis.zideverBridge?.close();
}

/** To be called before any other listener is there: those that store what is half done see whether the page stays. */
export function askBeforeQuitting(): void {
  globalThis.addEventListener('beforeunload', (event) => {
    // Who closes the window once more, in place of an answer, means it.
    if (leaving || asking || workToLose().length === 0) return;
    event.preventDefault();
    setTimeout(() => void quitProgram());
  });
  globalThis.navigation?.addEventListener('navigate', ({ navigationType }) => {
    leaving ||= navigationType === 'reload';
  });
  const bridge = globalThis.zideverBridge;
  bridge?.updater.onMayQuit(() => void mayEnd('update').then(bridge.updater.answerMayQuit));
}
