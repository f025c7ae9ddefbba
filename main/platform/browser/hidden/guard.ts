import type { PageVisit } from '../../platform.ts';
import type { DevTools, Plain } from '../pipe/devtools.ts';

interface GuardedVisit extends Pick<PageVisit, 'checkRequest' | 'checkAddress'> {
  /** The page itself was refused, or something in it came from where nothing may come from. */
  onRefused: (error: unknown) => void;
}

/** The visits under way, by the id of their page, which is also that of its top frame. */
export type Visits = Map<string, GuardedVisit>;

/** Has frames in other processes and workers wait until we listen to them too. */
const ATTACH = { autoAttach: true, waitForDebuggerOnStart: true, flatten: true };
/**
 * Takes away what reaches other computers without a request that could be held. Defined anew, since a worker brings back
 * what is deleted.
 */
const REQUESTS_ONLY = `for (const way of ['RTCPeerConnection', 'webkitRTCPeerConnection', 'WebTransport', 'PaymentRequest'])
  Object.defineProperty(globalThis, way, { value: undefined });`;
/** Nobody's in particular: several pages may share one. */
const SHARED = [{ type: 'shared_worker' }, { type: 'service_worker' }];

/**
 * Holds every request of the whole browser until it is checked, which also takes in frames in other processes, workers
 * and each step of a redirect. Downloads and further windows are denied. `isDirect` tells which addresses are asked
 * without a proxy.
 */
export async function guardRequests(
  devTools: DevTools,
  isDirect: (url: string) => boolean,
): Promise<Visits> {
  const visits: Visits = new Map();
  /** The page that each session belongs to. */
  const pages = new Map<string | undefined, string | undefined>();
  // The request or the window may be gone by the time that we answer.
  const tell = (method: string, params: object = {}, session?: string): void =>
    void devTools.send(method, params, session).catch(() => {});

  async function decide({ requestId, request, frameId, resourceType }: Plain): Promise<void> {
    const owner = visits.get(frameId);
    // A frame's or worker's request doesn't say whose it is, so it has to suit everybody.
    const asked = owner ? [owner] : [...visits.values()];
    let allowed = asked.length > 0;
    try {
      for (const { checkRequest } of asked) await checkRequest?.(request.url);
      // A visit may have ended meanwhile, with something read that it should not have.
      const under = [...visits.values()];
      allowed &&= asked.every((visit) => under.includes(visit));
    } catch (error) {
      allowed = false;
      if (resourceType === 'Document') owner?.onRefused(error);
    }
    if (allowed) tell('Fetch.continueRequest', { requestId });
    else tell('Fetch.failRequest', { requestId, errorReason: 'AccessDenied' });
  }

  function judge({ remoteIPAddress = '', url }: Plain, session?: string): void {
    const address = remoteIPAddress.replaceAll(/^\[|\]$/g, '');
    if (!address || !isDirect(url)) return;
    const page = pages.get(session);
    for (const [id, { checkAddress, onRefused }] of visits) {
      if (page !== undefined && page !== id) continue;
      try {
        checkAddress?.(address, url);
      } catch (error) {
        visits.delete(id);
        onRefused(error);
      }
    }
  }

  devTools.on('Fetch.requestPaused', (paused) => void decide(paused));
  devTools.on('Network.responseReceived', ({ response }, session) => judge(response, session));
  devTools.on(
    'Target.attachedToTarget',
    ({ sessionId, targetInfo: { type, targetId } }, parent) => {
      pages.set(sessionId, type === 'page' ? targetId : pages.get(parent));
      tell('Network.enable', {}, sessionId);
      tell('Target.setAutoAttach', ATTACH, sessionId);
      if (type === 'page' || type === 'iframe') {
        tell('Page.enable', {}, sessionId);
        tell('Page.addScriptToEvaluateOnNewDocument', { source: REQUESTS_ONLY }, sessionId);
      } else tell('Runtime.evaluate', { expression: REQUESTS_ONLY }, sessionId);
      tell('Runtime.runIfWaitingForDebugger', {}, sessionId);
    },
  );
  devTools.on('Target.detachedFromTarget', ({ sessionId }) => pages.delete(sessionId));
  devTools.on('Target.targetCreated', ({ targetInfo: { targetId, type, openerId } }) => {
    if (type === 'page' && openerId) tell('Target.closeTarget', { targetId });
  });
  await Promise.all([
    devTools.send('Fetch.enable', { patterns: [{ urlPattern: 'http*' }] }),
    devTools.send('Target.setDiscoverTargets', { discover: true }),
    devTools.send('Target.setAutoAttach', { ...ATTACH, filter: SHARED }),
    devTools.send('Browser.setDownloadBehavior', { behavior: 'deny' }),
  ]);
  return visits;
}
