/** Name, attributes and the slash of an empty element, or of one that ends. Comments and the like match without a name. */
export const TAG =
  /<!--[^]*?-->|<!\[CDATA\[[^]*?\]\]>|<[!?][^>]*>|<(\/?)([^\s/<>]+)((?:[^"'<>]|"[^"]*"|'[^']*')*?)(\/?)>/g;

export interface XmlElement {
  /** Without its prefix, as are the attributes' names. */
  name: string;
  attributes: Record<string, string>;
  children: XmlElement[];
  /** What stands in it, tags aside. */
  text: string;
}

const SIGNS: Record<string, string> = { lt: '<', gt: '>', amp: '&', quot: '"', apos: "'" };

const unescaped = (text: string): string =>
  text.replace(/&(?:#(\d+)|#x([\da-f]+)|(\w+));/gi, (all, decimal, hex, name: string) => {
    if (name) return SIGNS[name] ?? all;
    const code = decimal ? Number(decimal) : parseInt(hex as string, 16);
    return code <= 0x10ffff ? String.fromCodePoint(code) : '';
  });

export const escaped = (text: string): string =>
  text.replaceAll('&', '&amp;').replaceAll('<', '&lt;').replaceAll('>', '&gt;');

export const localName = (name: string): string => name.slice(name.indexOf(':') + 1);

const attributesOf = (written: string): Record<string, string> =>
  Object.fromEntries(
    Array.from(written.matchAll(/([^\s=]+)\s*=\s*(?:"([^"]*)"|'([^']*)')/g), (found) => [
      localName(found[1]!),
      unescaped(found[2] ?? found[3] ?? ''),
    ]),
  );

/** The parts of a document that are small: its styles, its numbering, a formula. */
export function parseXml(xml: string): XmlElement {
  const root: XmlElement = { name: '', attributes: {}, children: [], text: '' };
  const open = [root];
  let end = 0;
  for (const tag of xml.matchAll(TAG)) {
    const [all, closing, name, attributes, empty] = tag;
    open.at(-1)!.text += unescaped(xml.slice(end, tag.index));
    end = tag.index + all.length;
    if (!name) continue;
    if (closing) {
      if (open.length > 1) open.pop();
      continue;
    }
    const element = {
      name: localName(name),
      attributes: attributesOf(attributes!),
      children: [],
      text: '',
    };
    open.at(-1)!.children.push(element);
    if (!empty) open.push(element);
  }
  return root;
}

export const childOf = (element: XmlElement | undefined, ...path: string[]) =>
  path.reduce<XmlElement | undefined>(
    (found, name) => found?.children.find((child) => child.name === name),
    element,
  );

export const valueIn = (element: XmlElement | undefined, ...path: string[]): string | undefined =>
  childOf(element, ...path)?.attributes['val'];
