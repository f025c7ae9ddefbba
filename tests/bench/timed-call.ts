/*
 * Runs one bridge call in the page and repeats a small one beside it until the first has settled.
 * A program that is blocked by the big call shows as a long `wait`.
 */
import type { Page } from 'playwright-core';
import '#bridge/page-global.ts';

type Call = (request: unknown) => Promise<{ success: boolean; error?: string }>;

/** How long a call such as `fileIntel.scanDir` took, and the longest that a small one waited meanwhile. */
export const timedCall = (page: Page, name: `${string}.${string}`, request: object) =>
  page.evaluate(
    async ([path, json]) => {
      const bridge = globalThis.zideverBridge!;
      const [group = '', member = ''] = path.split('.');
      const call = (bridge as unknown as Record<string, Record<string, Call>>)[group]![member]!;
      const wanted: unknown = JSON.parse(json);
      const began = performance.now();
      const run = { took: 0, wait: 0 };
      const done = call(wanted).finally(() => (run.took = performance.now() - began));
      // `took` stays 0 until the call has settled, well or badly. A rejection surfaces at `await
      // done`, and an answer without success is thrown as an error.
      while (run.took === 0) {
        const since = performance.now();
        await bridge.getAppInfo();
        run.wait = Math.max(run.wait, performance.now() - since);
        await new Promise((resolve) => setTimeout(resolve, 5));
      }
      const result = await done;
      if (!result.success) throw new Error(result.error);
      return run;
    },
    [name, JSON.stringify(request)] as const,
  );
