import { join } from 'node:path';
import type { HiddenPages } from '../../platform.ts';
import { printPdf } from './pdf.ts';
import { hiddenProcess } from './process.ts';
import { visitPage } from './visit.ts';

/** Pages without a window, in processes that share nothing with ours: foreign pages never come near the bridge. */
export function hiddenPages(
  program: () => string,
  userData: string,
): HiddenPages & { stop: () => Promise<void> } {
  // A browser keeps one cookie store on disk, so each store has a process of its own.
  const processes = {
    public: hiddenProcess(program, join(userData, 'hidden-browser')),
    'signed-in': hiddenProcess(program, join(userData, 'hidden-browser-signed-in')),
  };
  return {
    run: (url, script, visit = {}) =>
      processes[visit.store ?? 'public'].use((browser) => visitPage(browser, url, script, visit)),
    pdf: (html, options) =>
      processes.public.use(({ devTools }) => printPdf(devTools, html, options)),
    stop: async () => {
      await Promise.all(Object.values(processes).map(({ stop }) => stop()));
    },
  };
}
