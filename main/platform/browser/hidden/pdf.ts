/*
 * Prints an HTML document to PDF bytes in a temporary tab. The tab is opened in a browser context
 * made for this one document, then cut off from scripts and network before it gets the content.
 * After the load event and the settling time it is printed, and the bytes pass through
 * repairPdfText together with the HTML.
 */
import { setTimeout as wait } from 'node:timers/promises';
import { repairPdfText } from '#main/support/pdf/repair-text.ts';
import type { PrintOptions } from '../../platform.ts';
import type { DevTools } from '../pipe/devtools.ts';
import { inTab, limited, type Tab } from './tab.ts';

const TIMEOUT = 60_000;

async function print(
  { id, call, on }: Tab,
  html: string,
  { margins, background, settle = 0 }: PrintOptions,
): Promise<Uint8Array> {
  await call('Page.enable');
  await Promise.all([
    call('Emulation.setScriptExecutionDisabled', { value: true }),
    call('Network.enable'),
    call('Network.emulateNetworkConditions', {
      offline: true,
      latency: 0,
      downloadThroughput: 0,
      uploadThroughput: 0,
    }),
  ]);
  // Listens before the content is set, since the event may arrive ahead of the answer to that
  // call.
  const loaded = new Promise((resolve) => on('Page.loadEventFired', resolve));
  await call('Page.setDocumentContent', { frameId: id, html });
  await loaded;
  await wait(settle);
  const { data } = await call('Page.printToPDF', {
    printBackground: background,
    paperWidth: 8.27,
    paperHeight: 11.69,
    marginTop: margins.top,
    marginBottom: margins.bottom,
    marginLeft: margins.left,
    marginRight: margins.right,
  });
  return repairPdfText(data as Uint8Array, html);
}

/** In a context of its own, which keeps nothing of the user's document. */
export async function printPdf(
  devTools: DevTools,
  html: string,
  options: PrintOptions,
): Promise<Uint8Array> {
  const { browserContextId } = await devTools.send('Target.createBrowserContext', {
    disposeOnDetach: true,
  });
  try {
    // Awaited here, so that the context is disposed of only after the tab's work has ended.
    return await inTab(
      devTools,
      (tab) => limited(print(tab, html, options), TIMEOUT),
      browserContextId,
    );
  } finally {
    await devTools.send('Target.disposeBrowserContext', { browserContextId }).catch(() => {});
  }
}
