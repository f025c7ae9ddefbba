import browserConsole from 'node:console';

// The imitated browser logs each refusal past the tests' own output, which is shown for failures only.
for (const level of ['error', 'warn'] as const)
  browserConsole[level] = (...words: unknown[]) => globalThis.console[level](...words);
