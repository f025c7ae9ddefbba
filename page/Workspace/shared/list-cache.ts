import { listWithIds, storedRecord } from '#page/files/stored-record.ts';

/** A list per solution in the page's local storage, for when the service can't be reached. */
export function listCache<Item extends { id: string }>(prefix: string) {
  const recordOf = (solutionId: string) =>
    storedRecord({
      key: prefix + solutionId,
      name: '离线副本',
      schema: listWithIds<Item>(),
      fallback: () => [],
    });
  const read = (solutionId: string): Item[] => recordOf(solutionId).read();
  const write = (solutionId: string, list: Item[]): void => void recordOf(solutionId).write(list);
  const drop = (solutionId: string, id: string): void =>
    write(
      solutionId,
      read(solutionId).filter((item) => item.id !== id),
    );
  return { read, write, drop };
}
