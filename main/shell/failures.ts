import { platform } from '../platform/index.ts';
import { errorMessage } from '../support/error-message.ts';
import { logger } from '../support/logger.ts';
import { deleteLockFile } from './lock-file.ts';

const facts = (error: unknown): object =>
  error instanceof Error
    ? { name: error.name, message: error.message, stack: error.stack?.slice(0, 1000) }
    : { name: typeof error, message: String(error) };

export function hookErrors(): void {
  // The terminal that started the program may go away before it.
  for (const stream of [process.stdout, process.stderr]) stream.on('error', () => {});
  process.on('uncaughtException', (error) => {
    logger.error('App', 'Uncaught exception — shutting down', facts(error));
    deleteLockFile();
    platform.lifecycle.quit();
  });
  process.on('unhandledRejection', (reason) => {
    logger.error('App', 'Unhandled Promise rejection', facts(reason));
  });
}

/** Runs a component's set-up. One that fails is missed alone: the others start all the same. */
export async function begin(name: string, work: () => unknown): Promise<void> {
  try {
    await work();
  } catch (error) {
    logger.error('App', `${name} failed to start`, facts(error));
  }
}

/** Says why there is no program, and ends it. */
export async function startFailed(error: unknown): Promise<void> {
  console.error('[App] FATAL: whenReady initialization failed:', error);
  const message = errorMessage(error);
  await begin('Error box', () =>
    platform.dialogs.message({
      kind: 'error',
      title: 'Kiv Zidever 启动失败',
      message: `初始化过程中出现错误，请重启应用。\n\n错误信息: ${message}`,
      buttons: ['确定'],
    }),
  );
  platform.lifecycle.quit();
}
