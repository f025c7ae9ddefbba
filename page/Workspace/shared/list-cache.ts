/** A list per solution in the page's local storage, for when the service can't be reached. */
export function listCache<Item extends { id: string }>(prefix: string) {
  const read = (solutionId: string): Item[] => {
    try {
      const list: unknown = JSON.parse(localStorage.getItem(prefix + solutionId) ?? '[]');
      return Array.isArray(list) ? (list as Item[]) : [];
    } catch {
      return [];
    }
  };
  const write = (solutionId: string, list: Item[]): void =>
    localStorage.setItem(prefix + solutionId, JSON.stringify(list));
  const drop = (solutionId: string, id: string): void =>
    write(
      solutionId,
      read(solutionId).filter((item) => item.id !== id),
    );
  return { read, write, drop };
}
