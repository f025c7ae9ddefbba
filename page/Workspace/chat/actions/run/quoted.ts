import { UNSEEN_SIGNS } from '#bridge/unseen-signs.ts';

/**
 * A text of the answer's on one line, without what it could hide in. A long one loses its middle: the ending of a file
 * stays in sight, and nothing is pushed out of the question.
 */
export function quoted(given: string, longest = 48): string {
  const signs = Array.from(given.replaceAll(UNSEEN_SIGNS, ' ').replaceAll(/\s+/g, ' ').trim());
  if (signs.length > longest) signs.splice(longest / 2, signs.length - longest, '…');
  return signs.join('');
}

const HOST_AT_MOST = 40;

/** An address by the host that it really leads to. Whose that is, its end tells. */
export function address(given: string): string {
  if (!URL.canParse(given)) return quoted(given);
  const { host, pathname, search } = new URL(given);
  const end = host.length > HOST_AT_MOST ? `…${host.slice(-HOST_AT_MOST)}` : host;
  return end + (pathname + search === '/' ? '' : quoted(pathname + search, 30));
}
