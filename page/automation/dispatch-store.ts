import { create } from 'zustand';
import type { DispatchResult, LinkState } from '#bridge/automation/dispatch.ts';
import { API_BASE, WS_BASE } from '#page/service/address.ts';
import { useAuthStore } from '#page/service/sign-in/auth-store.ts';
import { askBackEnd } from '#page/service/bridge.ts';
import {
  getDispatchHistory,
  getHubStatus,
  type HubDispatchRecord,
  type HubStatus,
} from './dispatch-api.ts';

export type ConnectionStatus = 'disconnected' | 'connecting' | 'connected' | 'polling' | 'error';

const LINKED: { [Status in ConnectionStatus]?: string } = {
  connected: '已连接',
  polling: '轮询中',
};

/** In a word, for a screen that only tells whether tasks arrive. */
export const linkWord = (status: ConnectionStatus): string => LINKED[status] ?? '未连接';

interface DispatchStoreState {
  connectionStatus: ConnectionStatus;
  /** Of the tasks that ran on this machine. */
  results: DispatchResult[];
  hubStatus: HubStatus | null;
  dispatchHistory: HubDispatchRecord[];
  /** Why the link could not be made. */
  error: string | null;

  connect: () => Promise<void>;
  disconnect: () => Promise<void>;
  getStatus: () => Promise<void>;
  listResults: () => Promise<void>;
  fetchHubStatus: () => Promise<void>;
  fetchDispatchHistory: (limit?: number) => Promise<void>;
}

const MOST_RESULTS = 50;
/** A token that is refused this soon after its renewal has not expired: another won't help. */
const RENEWAL_PAUSE_MS = 60_000;

const newSession = () => ({
  /** The user has asked for the link; it may be down or polling for now. */
  linked: false,
  configuring: false,
  renewedAt: -Infinity,
});
/** Replaced at sign-out, so that what was asked for before is dropped when it comes. */
let session = newSession();

function shownAs({ status, polling }: LinkState): ConnectionStatus {
  if (status === 'connected') return status;
  return polling ? 'polling' : 'disconnected';
}

export const useDispatchStore = create<DispatchStoreState>()((set, get) => {
  /** What fails leaves all as it was. */
  async function load<Value>(
    asking: Promise<Value | undefined>,
    toState: (value: Value) => Partial<DispatchStoreState>,
  ) {
    const mine = session;
    const value = await asking.catch(() => undefined);
    if (value !== undefined && mine === session) set(toState(value));
  }

  return {
    connectionStatus: 'disconnected',
    results: [],
    hubStatus: null,
    dispatchHistory: [],
    error: null,

    connect: async () => {
      const dispatch = globalThis.zideverBridge?.dispatch;
      if (!dispatch) {
        set({ connectionStatus: 'error', error: 'Dispatch 仅在桌面端可用' });
        return;
      }
      const mine = Object.assign(session, { linked: true, configuring: true });
      set({ connectionStatus: 'connecting', error: null });
      try {
        const state = await dispatch.configure({
          wsUrl: `${WS_BASE}/ws/dispatch`,
          apiBaseUrl: `${API_BASE}/api/v1`,
          authToken: useAuthStore.getState().token ?? '',
        });
        // While the socket is opening, its event says how that ends.
        if (state.status !== 'connecting' && get().connectionStatus === 'connecting')
          set({ connectionStatus: shownAs(state) });
      } catch (error) {
        set({ connectionStatus: 'error', error: (error as Error).message });
      }
      mine.configuring = false;
    },
    disconnect: () =>
      load(
        askBackEnd(({ dispatch }) => dispatch.disconnect()),
        () => {
          session.linked = false;
          return { connectionStatus: 'disconnected' };
        },
      ),
    getStatus: () =>
      load(
        askBackEnd(({ dispatch }) => dispatch.status()),
        (state) => {
          const connectionStatus = shownAs(state);
          session.linked ||= state.status !== 'disconnected' || connectionStatus === 'polling';
          return { connectionStatus };
        },
      ),
    listResults: () =>
      load(
        askBackEnd(({ dispatch }) => dispatch.listResults()),
        (results) => ({ results }),
      ),
    fetchHubStatus: () => load(getHubStatus(), (hubStatus) => ({ hubStatus })),
    fetchDispatchHistory: (limit = 20) =>
      load(getDispatchHistory(limit), (dispatchHistory) => ({ dispatchHistory })),
  };
});

/** The hub has refused the token. The new one makes the link again, as every renewed token does. */
async function renewToken(): Promise<void> {
  const mine = session;
  if (!mine.linked) return;
  if (performance.now() - mine.renewedAt > RENEWAL_PAUSE_MS) {
    if (await useAuthStore.getState().silentRefresh()) {
      mine.renewedAt = performance.now();
      return;
    }
  }
  if (mine === session)
    useDispatchStore.setState({
      connectionStatus: 'error',
      error: '后端中枢拒绝了登录凭证，请重新连接或重新登录',
    });
}

/** For the page's lifetime. The link may be older than the page, which is loaded anew after a crash. */
export function followBackEnd(): void {
  const dispatch = globalThis.zideverBridge?.dispatch;
  dispatch?.onStatusChange((state) => {
    // The old socket's end and the new one's start are part of connecting.
    if (session.configuring && state.status !== 'connected') return;
    useDispatchStore.setState({
      connectionStatus: shownAs(state),
      ...(state.status === 'connected' && { error: null }),
    });
  });
  dispatch?.onResultReady((result) =>
    useDispatchStore.setState(({ results }) => ({
      results: [result, ...results].slice(0, MOST_RESULTS),
    })),
  );
  dispatch?.onAuthError(() => void renewToken());
  void useDispatchStore.getState().getStatus();
}

followBackEnd();

useAuthStore.subscribe(({ token }, before) => {
  if (token === before.token) return;
  if (token === null) {
    session = newSession();
    useDispatchStore.setState(useDispatchStore.getInitialState());
  } else if (session.linked) void useDispatchStore.getState().connect();
});
