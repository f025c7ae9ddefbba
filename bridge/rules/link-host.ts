import { DOCUMENT_TYPES, MACRO_TYPES } from '../records/document-types.ts';
import { hasForeignLetters, UNSEEN_SIGNS } from './unseen-signs.ts';

/** Both sides have it, but their types don't reach here. */
declare const URL: {
  canParse: (address: string) => boolean;
  new (address: string): { host: string; hostname: string };
};

/**
 * A host in a text, with whatever of an address follows it. Behind a dot, other Chinese letters are words. Begun anywhere
 * but at its first letter, the search through a long text would take minutes.
 */
const ADDRESS =
  /(?<![\p{L}\p{N}_-]\.?)((?:[\p{L}\p{N}_-]+\.)+(?:(?:(?!\p{Script=Han})\p{L}){2,}|xn--[a-z0-9-]+|中国|中國|公司|网络|網絡|香港|台湾|台灣))(?![\p{L}\p{N}-])(?:[:/?#][^\s@]*)?/giu;

/** A Chinese full stop is a dot as well, once it stands in an address. */
const plain = (text: string): string =>
  text
    .normalize('NFKC')
    .replaceAll(UNSEEN_SIGNS, '')
    .replaceAll(/(?<=[a-z\d-])[。｡](?=[a-z\d])/gi, '.');

function hostOf(name: string): string {
  const address = /^https?:/i.test(name) ? name : `https://${name}`;
  return URL.canParse(address) ? new URL(address).hostname.replace(/^www\./, '') : '';
}

const isFileName = (name: string): boolean => {
  const type = name.slice(name.lastIndexOf('.') + 1).toLowerCase();
  return DOCUMENT_TYPES.has(type) || MACRO_TYPES.has(type) || /^(html?|zip|rar|js)$/.test(type);
};

/** The host that a link leads to, where its text names another one. */
export function hostBehind(text: string, href: string): string | undefined {
  const target = /^https?:/i.test(href) ? hostOf(href) : '';
  const leadsTo = (name: string): boolean => {
    const host = hostOf(name);
    return host !== '' && (target === host || target.endsWith(`.${host}`));
  };
  const said = plain(text).trim();
  const named = [...said.matchAll(ADDRESS)].map(([, name = '']) => name);
  const isHonest =
    named.every(
      // In 请看bank.com the name begins after the words.
      (name) =>
        isFileName(name) ||
        (!hasForeignLetters(name) &&
          (leadsTo(name) || leadsTo(name.replace(/^\p{Script=Han}+(?=[a-z\d])/iu, '')))),
    ) &&
    (!/^https?:\S+$/i.test(said) || leadsTo(said));
  return target === '' || isHonest ? undefined : new URL(href).host;
}
