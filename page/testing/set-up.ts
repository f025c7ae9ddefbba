import { inject } from 'vitest';
import '#bridge/page-global.ts';

declare module 'vitest' {
  interface ProvidedContext {
    serviceOrigin: string;
  }
}

// Runs before each test file: the page finds the service as it does in the program.
globalThis.zideverService = inject('serviceOrigin');
