import { useEffect } from 'react';
import { create } from 'zustand';
import { currentUser, onFreshStart } from '#page/session/fresh-start.ts';
import { currentAccount } from '#page/service/sign-in/account.ts';
import { statusOf } from '#page/service/errors.ts';
import { listCache, type ListItem, type ListScope } from './list-cache.ts';

interface ListService<Item> {
  cachePrefix: string;
  list: (solutionId: string, signal?: AbortSignal) => Promise<Item[]>;
  /** Gives what the answer holds of the new entry. */
  post: (item: Item) => Promise<Item>;
  delete: (id: string) => Promise<void>;
  /** Whether `saved` is what a post of `item` would have made. */
  isPostOf: (saved: Item, item: Item) => boolean;
  /** Passes on what was changed while `item` waited, where a post can't carry it. */
  catchUp?: (saved: Item, item: Item) => Promise<Item>;
}

/** No answer, or only a gateway's: unlike after a refusal, the same request may succeed later. */
export const isUnreachable = (error: unknown): boolean =>
  [undefined, 502, 503, 504].includes(statusOf(error));

/** It was deleted elsewhere. */
const isGone = (error: unknown): boolean => statusOf(error) === 404;
const GONE = '这一项已被删除';

const scopeOf = (solutionId: string): ListScope => ({
  owner: currentUser() ?? '',
  account: currentAccount(),
  solutionId,
});
const keyOf = ({ owner, solutionId }: ListScope) => `${owner}/${solutionId}`;

/** A request goes out with the token of whoever is signed in at that moment. */
function checkOwner({ owner }: ListScope): void {
  if (owner !== currentUser()) throw new DOMException('账号已切换', 'AbortError');
}

/** Under which `OfflineListView` loads a list. `noun` is what the user calls an entry: 文档. */
export const listKey = (noun: string, solutionId: string) => ['offline-list', noun, solutionId];

/** A list of the account on the service that can be read and added to without the service. */
export function offlineList<Item extends ListItem>(service: ListService<Item>) {
  const cache = listCache<Item>(service.cachePrefix);
  // Held in memory too, so that a full storage costs the copy and not the screen.
  const useHeld = create<Record<string, Item[]>>(() => ({}));
  const none: Item[] = [];
  onFreshStart(() => useHeld.setState({}, true));
  /** The service's id for a local one: a row may be pressed while it is being sent. */
  const arrivedAs = new Map<string, string>();
  /** What is being added stands in the store alone: should the program end now, it is found there. */
  const beingAdded = new Map<string, { key: string; item: Item }>();

  const heldOf = (scope: ListScope) => useHeld.getState()[keyOf(scope)];
  async function read(scope: ListScope): Promise<Item[]> {
    const held = heldOf(scope);
    if (held) return held;
    const stored = (await cache.read(scope)).filter(({ id }) => !beingAdded.has(id));
    // What came in meanwhile is newer.
    if (!heldOf(scope)) useHeld.setState({ [keyOf(scope)]: stored });
    return heldOf(scope) ?? stored;
  }
  const find = async (scope: ListScope, id: string) =>
    (await read(scope)).find((item) => item.id === (arrivedAs.get(id) ?? id));

  const store = (scope: ListScope, items: Item[]): Promise<boolean> => {
    const added = [...beingAdded.values()].filter(({ key }) => key === keyOf(scope));
    return cache.write(scope, [...added.map(({ item }) => item), ...items]);
  };

  /** With `onlyCopy` the service knows nothing of the change, so it counts only once it is stored. */
  async function write(scope: ListScope, items: Item[], onlyCopy = false): Promise<void> {
    if (!(await store(scope, items)) && onlyCopy) throw new Error('未能暂存到本机，请联网后重试');
    useHeld.setState({ [keyOf(scope)]: items });
  }

  async function replace(scope: ListScope, id: string, by: Item[], onlyCopy = false) {
    const items = (await read(scope)).flatMap((item) => (item.id === id ? by : [item]));
    await write(scope, items, onlyCopy);
  }

  let queue: Promise<unknown> = Promise.resolve();
  /** One at a time: no load brings back what was just deleted, and no two send the same entry. */
  function inTurn<Result>(solutionId: string, work: (scope: ListScope) => Promise<Result>) {
    const scope = scopeOf(solutionId);
    const result = queue.then(() => {
      checkOwner(scope);
      return work(scope);
    });
    queue = result.catch(() => undefined);
    return result;
  }

  /** Where the answer doesn't hold the new entry, the list does. Until it is there, it stands as it was written. */
  async function post(scope: ListScope, item: Item): Promise<Item> {
    checkOwner(scope);
    const saved = await service.post(item);
    if (saved.id) return saved;
    const known = new Set((await read(scope)).map(({ id }) => id));
    checkOwner(scope);
    const loaded = await service.list(scope.solutionId).catch((): Item[] => []);
    const { unsent: _, ...written } = item;
    return (
      loaded.find((one) => one.id && !known.has(one.id) && service.isPostOf(one, item)) ??
      (written as Item)
    );
  }

  /** Takes in the service's list. Gives the waiting entries, oldest first, each with what the service has of it. */
  async function merge(scope: ListScope, loaded: Item[]) {
    const held = await read(scope);
    const unsent = held.filter((item) => item.unsent);
    const known = new Set(held.map(({ id }) => id));
    const rest = new Set(loaded.filter(({ id }) => id));
    // A post whose answer was lost has arrived all the same.
    const waiting = unsent.toReversed().map((item) => {
      const arrived = [...rest].find((one) => !known.has(one.id) && service.isPostOf(one, item));
      if (arrived) rest.delete(arrived);
      return { item, arrived };
    });
    await write(scope, [...unsent, ...rest]);
    return waiting;
  }

  /** Loads the list and sends what waits. An entry that is refused goes on waiting, and holds up no other. */
  const load = (solutionId: string, signal: AbortSignal): Promise<void> =>
    inTurn(solutionId, async (scope) => {
      const loaded = await service.list(solutionId, signal);
      checkOwner(scope);
      let refusal: unknown;
      for (const { item, arrived } of await merge(scope, loaded)) {
        if (item.waits) {
          if (arrived) await replace(scope, item.id, [arrived]);
          continue;
        }
        try {
          const saved = arrived ?? (await post(scope, item));
          checkOwner(scope);
          await replace(scope, item.id, [(await service.catchUp?.(saved, item)) ?? saved]);
          arrivedAs.set(item.id, saved.id);
        } catch (error) {
          if (isUnreachable(error)) throw error;
          refusal = error;
        }
      }
      if (refusal) throw refusal;
    });

  /** The user's word for what waits for it: the next load sends it. */
  const release = (solutionId: string): Promise<void> =>
    inTurn(solutionId, async (scope) => {
      const items = (await read(scope)).map((item) => ({ ...item, waits: undefined }));
      await write(scope, items, true);
    });

  /** Puts the entry first; without the service it waits here. A refusal is thrown. */
  const add = (solutionId: string, item: Item): Promise<Item> => {
    const scope = scopeOf(solutionId);
    // Sent again from a form that came back, it takes the place of what waits.
    const others = async () =>
      (await read(scope)).filter(
        (one) => !one.form || one.form !== item.form || !service.isPostOf(one, item),
      );
    const settle = () => beingAdded.delete(item.id);
    beingAdded.set(item.id, {
      key: keyOf(scope),
      item: { ...item, unsent: true, waits: true },
    });
    // Its turn comes late when the service keeps others waiting.
    const stored = others().then((items) => store(scope, items));
    return inTurn(solutionId, async () => {
      await stored;
      const added = await post(scope, item)
        // In this order: what is read after it has settled has the store's copy of it.
        .finally(() => read(scope).then(settle))
        .catch(async (error: unknown): Promise<Item> => {
          // A sign-in that has run out takes the form with it, so the entry waits for its owner's return.
          if (isUnreachable(error) || scope.owner !== currentUser())
            return { ...item, unsent: true };
          await write(scope, await read(scope));
          throw error;
        });
      await write(scope, [added, ...(await others())], added.unsent);
      return added;
    }).finally(settle);
  };

  /** Throws when the service refused or could not be reached: the entry is still there, and the user is to know. */
  const remove = (solutionId: string, id: string): Promise<void> =>
    inTurn(solutionId, async (scope) => {
      const item = await find(scope, id);
      if (!item) return;
      if (!item.unsent)
        await service.delete(item.id).catch((error: unknown) => {
          if (!isGone(error)) throw error;
        });
      await replace(scope, item.id, [], item.unsent);
    });

  /** The same for a change, which `put` tells the service. */
  const change = (
    solutionId: string,
    id: string,
    edit: (item: Item) => Item,
    put: (id: string) => Promise<void>,
  ): Promise<void> =>
    inTurn(solutionId, async (scope) => {
      const item = await find(scope, id);
      if (!item) throw new Error(GONE);
      if (!item.unsent)
        await put(item.id).catch(async (error: unknown) => {
          if (!isGone(error)) throw error;
          await replace(scope, item.id, []);
          throw new Error(GONE, { cause: error });
        });
      await replace(scope, item.id, [edit(item)], item.unsent);
    });

  /** The list as last known. */
  function useItems(solutionId: string): Item[] {
    const key = keyOf(scopeOf(solutionId));
    const held = useHeld((lists) => lists[key]);
    useEffect(() => {
      if (!held) void read(scopeOf(solutionId));
    }, [held, key, solutionId]);
    return held ?? none;
  }

  return { load, release, add, remove, change, useItems };
}
