import { availableParallelism } from 'node:os';
import react from '@vitejs/plugin-react';
import { defineConfig } from 'vitest/config';

const onWindows = process.platform === 'win32';

/** What a test may take on a busy machine, where libraries and programs take their time. */
const timeouts = {
  testTimeout: 60_000,
  hookTimeout: 60_000,
  expect: { poll: { timeout: 30_000 } },
};

/** The address of the program's window: the local service answers no other page. */
const ourPage = { happyDOM: { url: 'http://kiv-zidever.localhost/' } };

export default defineConfig({
  test: {
    tags: [
      {
        name: 'linux',
        description: 'needs links, signals, scripts in place of programs, or the Office validator',
        skip: onWindows,
      },
    ],
    globalSetup: './scripts/test-folder.ts',
    reporters: ['dot', './scripts/closing-line.ts'],
    silent: 'passed-only',
    projects: [
      {
        test: {
          name: 'main',
          environment: 'node',
          ...timeouts,
          setupFiles: './scripts/wait-longer.ts',
          include: ['{main,bridge,local-service}/**/*.test.ts'],
        },
      },
      {
        plugins: [react()],
        test: {
          name: 'page',
          environment: 'happy-dom',
          environmentOptions: ourPage,
          ...timeouts,
          globalSetup: './scripts/test-service.ts',
          setupFiles: [
            './page/testing/set-up.ts',
            './scripts/quiet-browser.ts',
            './scripts/wait-longer.ts',
          ],
          include: ['page/**/*.test.{ts,tsx}'],
        },
      },
      {
        test: {
          name: 'window',
          environment: 'node',
          environmentOptions: ourPage,
          ...timeouts,
          testTimeout: 120_000,
          setupFiles: ['./scripts/quiet-browser.ts', './scripts/wait-longer.ts'],
          // On a virtual screen, which Windows hasn't.
          include: onWindows ? [] : ['tests/**/*.test.ts'],
          // After the others, and few at a time: each has a browser, a back end and a screen of its own.
          sequence: { groupOrder: 1 },
          maxWorkers: availableParallelism() >= 4 ? 2 : 1,
        },
      },
    ],
  },
});
