/**
 * Matches addresses against a table of patterns and collects the words that stand for `{name}`
 * parts. `makeFinder` splits and sorts the patterns once; the function it returns tries them in
 * that order, and the first that fits wins.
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
export function makeFinder<T>(table: Record<string, T>): (address: string) => Found<T> | undefined {
  // `GET /a/b` ranks 000 and `GET /a/{id}` 001, so the fixed address is tried first.
  const entries = Object.keys(table)
    .toSorted((a, b) => rank(a).localeCompare(rank(b)))
    .map((address) => ({ parts: address.split('/'), route: table[address]! }));

  return (address) => {
    const asked = address.split('/');
    for (const { parts, route } of entries) {
      if (parts.length !== asked.length) continue;
      const path: Record<string, string> = {};
      const fits = parts.every((part, i) => {
        const word = asked[i]!;
        if (!part.startsWith('{')) return part === word;
        path[part.slice(1, -1)] = decode(word);
        return word !== '';
      });
      if (fits) return { route, path };
    }
    return undefined;
  };
}

function decode(word: string): string {
  try {
    return decodeURIComponent(word);
  } catch {
    // A malformed escape such as `%zz` stays as it was sent.
    return word;
  }
}
