/*
 * Builds lists kept per account and kind, where get and remove share one lookup that answers an
 * unknown id with a 404.
 */
import { accountMap, type Owner } from '#local-service/core/records.ts';
import { HttpError } from '#local-service/http/routes.ts';

export type AgentRequest = Owner & { path: { kind: string } };

export function found<Item>(item: Item | undefined, missing: string): Item {
  if (!item) throw new HttpError(404, missing);
  return item;
}

/** A list of which each account has one per kind of agent, oldest first. */
export function agentList<Item>(
  name: string,
  options: { key: keyof Item; missing: string; seed: () => Item[] },
) {
  const lists = accountMap<Item[]>(name);
  return (request: AgentRequest) => {
    // Seeds on first access; a list emptied later stays empty, as [] isn't nullish.
    const all = (lists(request)[request.path.kind] ??= options.seed());
    const get = (id: string) =>
      found(
        all.find((item) => item[options.key] === id),
        options.missing,
      );
    return {
      all,
      get,
      add(item: Item): Item {
        all.push(item);
        return item;
      },
      // get throws for an unknown id before splice runs; a bare indexOf of -1 would remove the
      // last item.
      remove: (id: string) => void all.splice(all.indexOf(get(id)), 1),
    };
  };
}
