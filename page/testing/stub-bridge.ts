import { act } from 'react';
import { onTestFinished, vi } from 'vitest';
import { isRow, type AnyFunction, type Leaf, type Rows } from '#bridge/contract.ts';
import { bridgeRows, type BridgeEvents, type ZideverBridge } from '#bridge/index.ts';

/** Any members of the bridge; a call may answer without a promise. */
type Answers<Members> = {
  [Name in keyof Members]?: Members[Name] extends (...args: infer Args) => infer Result
    ? (...args: Args) => Result | Awaited<Result>
    : Members[Name] extends object
      ? Answers<Members[Name]>
      : Members[Name];
};

type Listener = (payload: unknown) => void;

/** What every screen may use without being about it. */
function defaults(): Answers<ZideverBridge> {
  const session = new Map<string, unknown>();
  const lists = new Map<string, string>();
  return {
    openExternal: () => undefined,
    ledger: { read: () => null, write: () => undefined },
    lists: {
      read: (name, account) => lists.get(`${account}/${name}`) ?? null,
      write: (name, json, account) => Boolean(lists.set(`${account}/${name}`, json)),
    },
    session: {
      get: (key) => session.get(key),
      set: (key, value) => void session.set(key, value),
      remove: (key) => void session.delete(key),
    },
  };
}

/**
 * Installs a whole bridge until the test is over. Each call is a `vi.fn` that answers as given here,
 * and fails when nothing is given; `emit` sends an event of the back end.
 */
export function stubBridge(answers: Answers<ZideverBridge> = {}) {
  const listeners = new Set<{ channel: string; listener: Listener }>();

  function stubRow({ kind, channel }: Leaf, answer: AnyFunction | undefined): AnyFunction {
    if (kind === 'oneWay') return vi.fn(answer);
    if (kind === 'call') {
      return vi.fn(async (...args: unknown[]) => {
        if (!answer) throw new Error(`${channel} has no answer in this test`);
        return answer(...args);
      });
    }
    return (listener: Listener) => {
      const entry = { channel, listener };
      listeners.add(entry);
      return () => listeners.delete(entry);
    };
  }

  function stubRows(rows: Rows, sources: unknown[]): object {
    const members = Object.entries(rows).map(([name, entry]) => {
      const given = sources.map(
        (source) => (source as Record<string, unknown> | undefined)?.[name],
      );
      const answer = given.find(Boolean) as AnyFunction | undefined;
      return [name, isRow(entry) ? stubRow(entry, answer) : stubRows(entry, given)];
    });
    return Object.fromEntries(members) as object;
  }

  const bridge = {
    ...stubRows(bridgeRows, [answers, defaults()]),
    platform: answers.platform ?? 'linux',
  } as ZideverBridge;
  globalThis.zideverBridge = bridge;
  onTestFinished(() => {
    globalThis.zideverBridge = undefined;
  });

  const emit = <Channel extends keyof BridgeEvents>(
    channel: Channel,
    payload: BridgeEvents[Channel],
  ) =>
    act(async () => {
      for (const { listener } of [...listeners].filter((one) => one.channel === channel))
        listener(payload);
    });
  return { bridge, emit };
}
