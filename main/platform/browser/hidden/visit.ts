/*
 * Opens a page in a tab, follows it through its forwards and answers what a script reads from it.
 * The visit is first entered among the guard's visits; then the page is loaded, given time to
 * settle, optionally polled for a condition and finally read. Event listeners keep a shared
 * progress record that the polling loops look at. One abort controller carries a refusal, crash or
 * failed load to whatever is waiting.
 */
import { once } from 'node:events';
import { setTimeout as wait } from 'node:timers/promises';
import type { PageVisit } from '../../platform.ts';
import type { HiddenBrowser } from './process.ts';
import { inTab, limited, type Tab } from './tab.ts';

const POLL_MS = 25;
/** A page that goes on and on to others is read where it then stands. */
const MOST_FORWARDS = 5;

interface Progress {
  /** How many documents the top frame has shown. */
  documents: number;
  /**
   * Speaks of the document now shown, so it falls back to false with each navigation of the top
   * frame.
   */
  loaded: boolean;
}

const cannotOpen = (reason: string): Error => new Error(`无法打开网页（${reason}）`);

function follow({ id, call, on }: Tab, fail: (error: Error) => void): Progress {
  const progress = { documents: 0, loaded: false };
  let networkError = 'net::ERR_FAILED';
  on('Network.loadingFailed', ({ type, errorText }) => {
    if (type === 'Document') networkError = errorText;
  });
  on('Page.frameNavigated', ({ frame }) => {
    if (frame.id !== id) return;
    // The browser's own error page is nothing to read.
    if (frame.unreachableUrl) fail(cannotOpen(networkError));
    progress.documents += 1;
    progress.loaded = false;
  });
  on('Page.frameStoppedLoading', ({ frameId }) => {
    // Before the first navigation it is only the blank page that stops loading, which must not
    // pass for the page asked for.
    if (frameId === id && progress.documents > 0) progress.loaded = true;
  });
  on('Page.javascriptDialogOpening', ({ type }) => {
    // An open dialog would hold up the page. Leaving is agreed to; alerts, questions and prompts
    // are dismissed.
    call('Page.handleJavaScriptDialog', { accept: type === 'beforeunload' }).catch(() => {});
  });
  on('Inspector.targetCrashed', () => fail(new Error('网页已崩溃，无法读取')));
  return progress;
}

async function prepare({ call }: Tab, userAgent?: string): Promise<void> {
  await Promise.all([
    call('Page.enable'),
    call('Network.enable'),
    call('Emulation.setDeviceMetricsOverride', {
      width: 1280,
      height: 900,
      deviceScaleFactor: 1,
      mobile: false,
    }),
    userAgent && call('Emulation.setUserAgentOverride', { userAgent }),
  ]);
}

/** In a world of its own, where the page can't replace what the script calls. Nothing when the document went meanwhile. */
async function evaluate(
  { id, call }: Tab,
  expression: string,
): Promise<{ value: unknown } | undefined> {
  const answer = await call('Page.createIsolatedWorld', { frameId: id, worldName: 'reader' })
    .then(({ executionContextId: contextId }) =>
      call('Runtime.evaluate', { expression, contextId, awaitPromise: true, returnByValue: true }),
    )
    .catch(() => undefined);
  const thrown = answer?.exceptionDetails;
  if (thrown)
    throw new Error(thrown.exception?.value ?? thrown.exception?.description ?? thrown.text);
  // Wrapped, so that a script's 0 or empty string still counts as found; only a document that went
  // away makes the caller poll again.
  return answer && { value: answer.result.value };
}

async function read(
  tab: Tab,
  url: string,
  script: string,
  { timeout = 15_000, userAgent, settle = 0, waitFor }: PageVisit,
  ended: AbortController,
): Promise<unknown> {
  const { signal } = ended;
  const progress = follow(tab, (error) => ended.abort(error));
  async function poll<Found>(look: () => Found | Promise<Found>): Promise<NonNullable<Found>> {
    for (;;) {
      const found = await look();
      if (found) return found;
      await wait(POLL_MS, undefined, { signal });
    }
  }
  const loaded = (): Promise<boolean> => poll(() => progress.loaded);
  const load = async (): Promise<void> => {
    await prepare(tab, userAgent);
    const { errorText } = await tab.call('Page.navigate', { url });
    if (errorText) throw cannotOpen(errorText);
    await loaded();
  };

  // The limit applies to each stage by itself, so a visit with several forwards may take longer
  // than one timeout in all.
  await limited(load(), timeout, '页面加载超时');
  // If one document was shown before the pause and two after it, the page has moved on: its load
  // is awaited and the pause begins again. An unchanged count ends the loop.
  for (let forwards = 0; forwards < MOST_FORWARDS; forwards += 1) {
    const shown = progress.documents;
    await wait(settle, undefined, { signal });
    if (progress.documents === shown) break;
    await limited(loaded(), timeout, '页面加载超时');
  }
  if (waitFor) {
    // Here the value itself must be truthy: 0, false or an empty string keeps the polling going.
    const there = poll(async () => (await evaluate(tab, waitFor))?.value);
    await limited(there, timeout, '等待元素超时');
  }
  return (
    await limited(
      poll(() => evaluate(tab, script)),
      timeout,
    )
  ).value;
}

export const visitPage = (
  { devTools, visits }: HiddenBrowser,
  url: string,
  script: string,
  visit: PageVisit,
): Promise<unknown> =>
  inTab(devTools, async (tab) => {
    const ended = new AbortController();
    const failed = once(ended.signal, 'abort').then(() => ended.signal.throwIfAborted());
    // Must precede the navigation: the guard finds a visit by its frame's id and denies requests
    // while no visit is entered.
    visits.set(tab.id, {
      checkRequest: visit.checkRequest,
      checkAddress: visit.checkAddress,
      onRefused: (error) => ended.abort(error),
    });
    try {
      return await Promise.race([failed, read(tab, url, script, visit, ended)]);
    } catch (error) {
      // The first cause, not the wait that it broke off.
      throw ended.signal.reason ?? error;
    } finally {
      // Ends polling that still runs after a timeout. The error to throw has been chosen by then,
      // so this abort can't take its place.
      ended.abort();
      visits.delete(tab.id);
    }
  });
