/*
 * Reads one page and answers a record of success or failure. The address's form and `customScript`
 * are judged first and refused with a load time of 0. The rest runs within `attempt`: the host's
 * addresses are checked, then the platform opens the page, runs the extraction script and applies
 * the same checks to what the page requests.
 */
import type { WebPageContent, WebReadRequest, WebReadResult } from '#bridge/records/web-reader.ts';
import { platform } from '../../platform/index.ts';
import { attempt } from '../../platform/register.ts';
import { isPublicAddress } from '../../support/addresses.ts';
import { isSafeUrl } from '../../support/guards.ts';
import { LONGEST_TIMER_MS } from '../../support/timers.ts';
import { addressCheck } from './addresses.ts';
import { extractionScript, presenceScript, sanitizeSelector } from './page-scripts.ts';
import { isKnownSite } from './presets.ts';

const READER_UA =
  'Mozilla/5.0 (Windows NT 10.0; Win64; x64) AppleWebKit/537.36 (KHTML, like Gecko) Chrome/120.0.0.0 Safari/537.36';
const TIMEOUT_MS = 15_000;
/** For the page's own scripts to finish drawing it. */
const SETTLE_MS = 1500;

/** `isAllowed` judges the IP addresses that the page and everything in it may come from. */
export async function readWebPage(
  request: WebReadRequest,
  isAllowed = isPublicAddress,
): Promise<WebReadResult> {
  const began = Date.now();
  const { url, timeout = 0 } = request;
  const refused = (error: string): WebReadResult => ({ success: false, url, error, loadTimeMs: 0 });
  if (!isSafeUrl(url)) {
    return refused('安全限制: 仅允许 http/https 协议，禁止 file:// / javascript: 等');
  }
  if (request.customScript) {
    return refused('安全限制: customScript 已被禁用，请使用 selector 提取内容');
  }

  const waitFor = sanitizeSelector(request.waitFor);
  // One pair for the whole read, so the page's own requests reuse the lookups made here.
  const { checkRequest, checkAddress } = addressCheck(isAllowed);
  const outcome = await attempt(async () => {
    // Also here, so that no browser is started for a page that won't be read.
    await checkRequest(url);
    // A timeout of zero or less means the default, and a longer one than a timer can hold is cut
    // down. With an element to wait for, there is no extra pause.
    const content = await platform.pages.run(new URL(url).href, extractionScript(request), {
      timeout: timeout > 0 ? Math.min(timeout, LONGEST_TIMER_MS) : TIMEOUT_MS,
      userAgent: READER_UA,
      settle: waitFor ? 0 : SETTLE_MS,
      waitFor: waitFor && presenceScript(waitFor),
      store: request.useMainSession && isKnownSite(url) ? 'signed-in' : 'public',
      checkRequest,
      checkAddress,
    });
    return { success: true as const, ...(content as WebPageContent) };
  });
  // `url` comes last, so the answer carries the address as the caller wrote it.
  return { ...outcome, url, loadTimeMs: Date.now() - began };
}
