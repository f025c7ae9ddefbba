import { listWithIds } from '#page/files/stored-record.ts';
import { askBackEnd } from '#page/service/bridge.ts';
import { isLocalId } from '#page/service/local-id.ts';

export interface ListItem {
  id: string;
  /** Written on this computer, and not yet confirmed by the service. */
  unsent?: true;
  /**
   * It came out of a backup or an earlier version, or the program ended before the service had answered: it is sent only
   * when the user says so.
   */
  waits?: true | undefined;
  /** In which form it was written: a reload brings that back, too. */
  form?: string | undefined;
}

/** Whose list is meant. */
export interface ListScope {
  /** As the service knows the user; the entries of earlier versions name them so. */
  owner: string | number;
  account: string | undefined;
  solutionId: string;
}

/** A list per account and solution in the local database, for when the service can't be reached. */
export function listCache<Item extends ListItem>(prefix: string) {
  const parse = (text: string | null | undefined): (Item & { owner?: ListScope['owner'] })[] => {
    try {
      return text ? listWithIds<Item>().parse(JSON.parse(text)) : [];
    } catch {
      return [];
    }
  };

  /** False when it couldn't be kept. */
  const write = async ({ account, solutionId }: ListScope, items: Item[]): Promise<boolean> =>
    (await askBackEnd(({ lists }) =>
      lists.write(prefix + solutionId, JSON.stringify(items), account),
    )) === true;

  /** A list from before there were accounts belongs to whoever opens it first. What only it holds waits for their word. */
  const claimed = (item: Item & { owner?: ListScope['owner'] }, { owner }: ListScope) =>
    item.owner === undefined
      ? {
          ...item,
          owner,
          ...(isLocalId(item.id) && { unsent: true as const, waits: true as const }),
        }
      : item;

  /** Earlier versions kept the lists of all accounts in local storage, which they filled. */
  async function takeOver(scope: ListScope, items: Item[]): Promise<Item[]> {
    const key = prefix + scope.solutionId;
    const old = parse(localStorage.getItem(key)).map((item) => claimed(item, scope));
    const own = old.filter(({ owner }) => owner === scope.owner);
    const known = new Set(items.map(({ id }) => id));
    const all = [...own.filter(({ id, unsent }) => unsent && !known.has(id)), ...items];
    const found = items.length > 0 ? all : own;
    if (own.length > 0 && !(await write(scope, found))) return found;
    const others = old.filter(({ owner, unsent }) => owner !== scope.owner && unsent);
    if (others.length === 0) localStorage.removeItem(key);
    else if (others.length < old.length) localStorage.setItem(key, JSON.stringify(others));
    return found;
  }

  async function read(scope: ListScope): Promise<Item[]> {
    const { account, solutionId } = scope;
    const text = await askBackEnd(({ lists }) => lists.read(prefix + solutionId, account));
    return takeOver(scope, parse(text));
  }

  return { read, write };
}
