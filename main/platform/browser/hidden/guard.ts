import type { PageVisit } from '../../platform.ts';
import type { DevTools, Plain } from '../pipe/devtools.ts';

interface GuardedVisit extends Pick<PageVisit, 'checkRequest'> {
  /** A request for the page itself was refused. */
  onRefused: (error: unknown) => void;
}

/** The visits under way, by the id of their page, which is also that of its top frame. */
export type Visits = Map<string, GuardedVisit>;

/**
 * Holds every request of the whole browser until it is checked, which also takes in frames in other processes, workers
 * and each step of a redirect. Downloads and further windows are denied.
 */
export async function guardRequests(devTools: DevTools): Promise<Visits> {
  const visits: Visits = new Map();
  // The request or the window may be gone by the time that we answer.
  const tell = (method: string, params: object): void =>
    void devTools.send(method, params).catch(() => {});

  async function decide({ requestId, request, frameId, resourceType }: Plain): Promise<void> {
    const owner = visits.get(frameId);
    // A frame's or worker's request doesn't say whose it is, so it has to suit everybody.
    const asked = owner ? [owner] : [...visits.values()];
    let allowed = asked.length > 0;
    try {
      for (const { checkRequest } of asked) await checkRequest?.(request.url);
    } catch (error) {
      allowed = false;
      if (resourceType === 'Document') owner?.onRefused(error);
    }
    if (allowed) tell('Fetch.continueRequest', { requestId });
    else tell('Fetch.failRequest', { requestId, errorReason: 'AccessDenied' });
  }

  devTools.on('Fetch.requestPaused', (paused) => void decide(paused));
  devTools.on('Target.targetCreated', ({ targetInfo: { targetId, type, openerId } }) => {
    if (type === 'page' && openerId) tell('Target.closeTarget', { targetId });
  });
  await Promise.all([
    devTools.send('Fetch.enable', { patterns: [{ urlPattern: 'http*' }] }),
    devTools.send('Target.setDiscoverTargets', { discover: true }),
    devTools.send('Browser.setDownloadBehavior', { behavior: 'deny' }),
  ]);
  return visits;
}
