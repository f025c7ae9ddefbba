import { create } from 'zustand';
import { SERVICE_IS_HERE } from '../service/address.ts';
import { requestSucceeds } from '../service/requests/request.ts';

/** `degraded`: there is a network, but the service doesn't answer. */
export type ConnectivityMode = 'online' | 'degraded' | 'offline';

interface Connectivity {
  mode: ConnectivityMode;
  /** Whether there is a way to the service, as far as the browser knows. */
  browserOnline: boolean;
  backendReachable: boolean;
  /** The back end's own calculators are ready; they need no service. */
  pythonAvailable: boolean;
  availableScripts: string[];
  /** When the service was last asked, in milliseconds. */
  lastCheck: number;
  checkConnectivity: () => Promise<void>;
  setPythonStatus: (available: boolean, scripts: string[]) => void;
}

const isServiceUp = (): Promise<boolean> =>
  requestSucceeds('/api/health', { anonymous: true, timeoutMs: 5000, allowUnsuccessful: true });

const hasNetwork = (): boolean => SERVICE_IS_HERE || navigator.onLine;

export const useConnectivityStore = create<Connectivity>()((set) => ({
  mode: hasNetwork() ? 'online' : 'offline',
  browserOnline: hasNetwork(),
  backendReachable: false,
  pythonAvailable: false,
  availableScripts: [],
  lastCheck: 0,
  checkConnectivity: async () => {
    const browserOnline = hasNetwork();
    const backendReachable = browserOnline && (await isServiceUp());
    const withoutService = browserOnline ? 'degraded' : 'offline';
    set({
      mode: backendReachable ? 'online' : withoutService,
      browserOnline,
      backendReachable,
      lastCheck: Date.now(),
    });
  },
  setPythonStatus: (pythonAvailable, availableScripts) =>
    set({ pythonAvailable, availableScripts }),
}));

export async function probePythonStatus(): Promise<void> {
  const calc = globalThis.zideverBridge?.calc;
  if (!calc) return;
  const { setPythonStatus } = useConnectivityStore.getState();
  try {
    const [ready, names] = await Promise.all([calc.pythonAvailable(), calc.available()]);
    setPythonStatus(ready, names);
  } catch {
    setPythonStatus(false, []);
  }
}

/** Watches network and service until the function it answers is called. */
export function startConnectivityMonitor(): () => void {
  const { checkConnectivity } = useConnectivityStore.getState();
  const check = (): void => void checkConnectivity();
  check();
  void probePythonStatus();
  window.addEventListener('online', check);
  window.addEventListener('offline', check);
  const checks = setInterval(check, 30_000);
  const probes = setInterval(() => void probePythonStatus(), 60_000);
  return () => {
    window.removeEventListener('online', check);
    window.removeEventListener('offline', check);
    clearInterval(checks);
    clearInterval(probes);
  };
}
