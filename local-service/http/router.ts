/**
 * Turns a list of routes into a lookup function. Addresses are checked for duplicates and sorted
 * once, when the router is made; each lookup then compares the asked address with them part by
 * part and takes the first that fits. The result carries the route and the decoded words that
 * stood in place of its braces.
 */
interface Found<T> {
  route: T;
  path: Record<string, string>;
}

/** Fixed words go before a `{name}` in the same place. */
const rank = (address: string) =>
  address
    .split('/')
    .map((part) => (part.startsWith('{') ? '1' : '0'))
    .join('');

/** Finds what stands under an address such as "GET /api/legal/doctor". */
export function makeRouter<T extends { address: string }>(
  routes: T[],
): (address: string) => Found<T> | undefined {
  const declared = new Set<string>();
  for (const { address } of routes) {
    // `GET /a/{id}` and `GET /a/{name}` both become `GET /a/{}`: they would match the same
    // requests, so the second is refused.
    const shape = address.replace(/\{\w+\}/g, '{}');
    if (declared.has(shape)) throw new Error(`Address declared twice: ${address}`);
    declared.add(shape);
  }
  // `GET /cases/new` ranks 000 and `GET /cases/{id}` 001, so the fixed word is tried first and
  // isn't taken for an id.
  const entries = routes
    .toSorted((a, b) => rank(a.address).localeCompare(rank(b.address)))
    .map((route) => ({ parts: route.address.split('/'), route }));

  return (address) => {
    const asked = address.split('/');
    for (const { parts, route } of entries) {
      if (parts.length !== asked.length) continue;
      const path: Record<string, string> = {};
      const fits = parts.every((part, i) => {
        const word = asked[i]!;
        if (!part.startsWith('{')) return part === word;
        path[part.slice(1, -1)] = decode(word);
        // An empty part, as in `/cases//attachments`, fills no name.
        return word !== '';
      });
      if (fits) return { route, path };
    }
    return undefined;
  };
}

/**
 * A malformed escape such as `%E4` alone makes `decodeURIComponent` throw; the word is then passed
 * on as it came.
 */
function decode(word: string): string {
  try {
    return decodeURIComponent(word);
  } catch {
    return word;
  }
}
