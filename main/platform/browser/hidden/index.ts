import { join } from 'node:path';
import { isInner } from '../../../support/addresses.ts';
import type { HiddenPages, Platform } from '../../platform.ts';
import { printPdf } from './pdf.ts';
import { hiddenProcess } from './process.ts';
import { visitPage } from './visit.ts';

/** How the browser is to ask for the page, in its own notation. */
async function routeTo(page: URL, proxyFor: Platform['proxyFor']): Promise<string> {
  const ways = ['http', 'https'].map(async (scheme) => {
    const proxy = isInner(page) ? undefined : await proxyFor(new URL(`${scheme}://${page.host}`));
    return `${scheme}=${proxy ? `${proxy.protocol}//${proxy.host}` : 'direct://'}`;
  });
  return (await Promise.all(ways)).join(';');
}

/** Pages without a window, in processes that share nothing with ours: foreign pages never come near the bridge. */
export function hiddenPages(
  program: () => string,
  userData: string,
  proxyFor: Platform['proxyFor'],
): HiddenPages & { stop: () => Promise<void> } {
  // A browser keeps one cookie store on disk, so each store has a process of its own.
  const processes = {
    public: hiddenProcess(program, join(userData, 'hidden-browser')),
    'signed-in': hiddenProcess(program, join(userData, 'hidden-browser-signed-in')),
  };
  return {
    run: async (url, script, visit = {}) =>
      processes[visit.store ?? 'public'].use(
        (browser) => visitPage(browser, url, script, visit),
        await routeTo(new URL(url), proxyFor),
      ),
    pdf: (html, options) =>
      processes.public.use(({ devTools }) => printPdf(devTools, html, options)),
    stop: async () => {
      await Promise.all(Object.values(processes).map(({ stop }) => stop()));
    },
  };
}
