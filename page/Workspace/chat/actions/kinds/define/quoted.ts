import { UNSEEN_SIGNS } from '#bridge/rules/unseen-signs.ts';
import { isWebAddress } from '../../../links/app-link.ts';

/** Longer than any path that people have; what is longer still was made to push the rest away. */
const LONGEST = 240;

/**
 * On one line, without what a text could hide in. A long one loses its middle: the ending of a file stays in sight.
 */
function oneLine(given: string): string {
  const plain = given.replaceAll(UNSEEN_SIGNS, ' ').replaceAll(/\s+/g, ' ').trim();
  // More marks on one letter than any language has would cover the lines around.
  const signs = Array.from(plain.replaceAll(/(\p{M}{3})\p{M}+/gu, '$1'));
  if (signs.length > LONGEST) signs.splice(LONGEST / 2, signs.length - LONGEST, '…');
  return signs.join('');
}

/** A hundred times "./" would push the folder that a path really leads to out of sight. */
export function directPath(path: string): string {
  const [root] = /^([a-z]:)?[/\\]+/i.exec(path) ?? [];
  if (!root) return path;
  const names: string[] = [];
  for (const name of path.slice(root.length).split(/[/\\]+/)) {
    if (name === '..') names.pop();
    else if (name !== '.') names.push(name);
  }
  return root + names.join(root.at(-1));
}

/** A text of the answer's, or a path, as questions and buttons say it. */
export const quoted = (given: string): string => oneLine(directPath(given));

const HOST_AT_MOST = 40;

/** A web address by the host that it really leads to, whose end tells whose that is. Any other target as it is written. */
export function place(given: string): string {
  if (!isWebAddress(given)) return quoted(given);
  const { host, pathname, search } = new URL(given);
  const end = host.length > HOST_AT_MOST ? `…${host.slice(-HOST_AT_MOST)}` : host;
  return end + (pathname + search === '/' ? '' : oneLine(pathname + search));
}
