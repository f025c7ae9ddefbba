/*
 * Turns the element tree of a formula into one line of text, from the leaves up. `textOf` picks a
 * handler by element name, and the handlers call it again for their children, directly or through
 * `partIn`. Brackets keep together what flattening would run into its neighbours.
 */
import type { XmlElement } from './xml.ts';

/** In brackets, unless it is a single name or number. */
const group = (text: string): string =>
  /^([\p{L}\p{N}.,%]+|\([^()]*\))$/u.test(text) ? text : `(${text})`;

const partIn = (element: XmlElement, name: string): string =>
  element.children
    .filter((child) => child.name === name)
    .map(textOf)
    .join('');

/**
 * An empty `val` counts as given, since `??` replaces only a missing one: a bracket set to nothing
 * stays out.
 */
const signIn = (element: XmlElement, name: string, usual: string): string =>
  element.children
    .find((child) => child.name.endsWith('Pr'))
    ?.children.find((child) => child.name === name)?.attributes['val'] ?? usual;

/**
 * Empty text must stop here, or `group` would make `_()` of a missing index.
 */
const below = (text: string): string => text && `_${group(text)}`;
const above = (text: string): string => text && `^${group(text)}`;

const WAYS: Record<string, (element: XmlElement) => string> = {
  t: ({ text }) => text,
  f: (one) => `${group(partIn(one, 'num'))}/${group(partIn(one, 'den'))}`,
  // The base needs its brackets: a+b squared gives `(a+b)^2`, not `a+b^2`.
  sSup: (one) => group(partIn(one, 'e')) + above(partIn(one, 'sup')),
  sSub: (one) => partIn(one, 'e') + below(partIn(one, 'sub')),
  sSubSup: (one) => partIn(one, 'e') + below(partIn(one, 'sub')) + above(partIn(one, 'sup')),
  rad: (one) => {
    const degree = partIn(one, 'deg');
    return `${degree && `[${degree}]`}√${group(partIn(one, 'e'))}`;
  },
  nary: (one) =>
    `${signIn(one, 'chr', '∫')}${below(partIn(one, 'sub'))}${above(partIn(one, 'sup'))} ${partIn(one, 'e')}`,
  d: (one) => {
    // Two parts, a and b, with no signs set give `(a|b)`.
    const parts = one.children.filter(({ name }) => name === 'e').map(textOf);
    const inner = parts.join(signIn(one, 'sepChr', '|'));
    return signIn(one, 'begChr', '(') + inner + signIn(one, 'endChr', ')');
  },
  limLow: (one) => partIn(one, 'e') + below(partIn(one, 'lim')),
  limUpp: (one) => partIn(one, 'e') + above(partIn(one, 'lim')),
  func: (one) => `${partIn(one, 'fName')} ${partIn(one, 'e')}`,
  m: (one) =>
    `[${one.children
      .filter(({ name }) => name === 'mr')
      .map((row) => row.children.map(textOf).join(', '))
      .join('; ')}]`,
  eqArr: (one) =>
    one.children
      .filter(({ name }) => name === 'e')
      .map(textOf)
      .join('; '),
};

/** A formula on one line, as it is typed: `(本金×利率)/360`. */
export const textOf = (element: XmlElement): string => {
  // Settings are read by `signIn` alone and add no text.
  if (element.name.endsWith('Pr')) return '';
  return WAYS[element.name]?.(element) ?? element.children.map(textOf).join('');
};
