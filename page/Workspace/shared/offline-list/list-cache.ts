import { listWithIds, storedRecord } from '#page/files/stored-record.ts';

export interface ListItem {
  id: string;
  /** Written on this computer, and not yet confirmed by the service. */
  unsent?: true;
}

/** Whose list is meant. */
export interface ListScope {
  owner: string | number;
  solutionId: string;
}

/**
 * A list per solution in the page's local storage, for when the service can't be reached. Each entry
 * names its owner, because several accounts may share the computer.
 */
export function listCache<Item extends ListItem>(prefix: string) {
  const recordOf = (solutionId: string) =>
    storedRecord({
      key: prefix + solutionId,
      name: '离线副本',
      schema: listWithIds<Item & Partial<Pick<ListScope, 'owner'>>>(),
      fallback: () => [],
      ofAll: true,
    });

  const read = ({ owner, solutionId }: ListScope): Item[] =>
    recordOf(solutionId)
      .read()
      .filter((item) => item.owner === owner);

  /** False when the storage refused. Of other accounts, only what exists nowhere else is kept. */
  function write({ owner, solutionId }: ListScope, items: Item[]): boolean {
    const record = recordOf(solutionId);
    const others = record.read().filter((item) => item.owner !== owner && item.unsent);
    return record.write([...items.map((item) => ({ ...item, owner })), ...others]);
  }

  return { read, write };
}
