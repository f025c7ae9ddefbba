import { lookup } from 'node:dns/promises';
import { proxyFor } from '../../support/fetch/outside.ts';

async function addressesOf(host: string): Promise<string[]> {
  // The browser takes these for this machine without asking anybody.
  if (/(^|\.)localhost\.?$/.test(host)) return ['127.0.0.1'];
  try {
    return (await lookup(host.replace(/^\[|\]$/g, ''), { all: true })).map(
      ({ address }) => address,
    );
  } catch (error) {
    throw new Error(`无法打开网页（找不到 ${host}，请检查网址和网络连接）`, { cause: error });
  }
}

/**
 * Some firms let only their proxy look outside names up. Over https the certificate then tells that it led to the host of
 * this name, and not into their own network.
 */
const isLeftToProxy = async (url: URL): Promise<boolean> =>
  url.protocol === 'https:' && (await proxyFor(url)) !== undefined;

/** A check for one read: it throws unless every address of the URL's host is allowed. Each name is looked up once. */
export function addressCheck(
  isAllowed: (address: string) => boolean,
): (url: string) => Promise<void> {
  const known = new Map<string, Promise<string[]>>();
  return async (text) => {
    // Parsing brings decimal, octal and hexadecimal spellings into the usual form.
    const url = new URL(text);
    const { hostname } = url;
    const addresses = known.get(hostname) ?? addressesOf(hostname);
    known.set(hostname, addresses);
    const found = await addresses.catch(async (error: unknown) => {
      if (await isLeftToProxy(url)) return [];
      throw error;
    });
    if (!found.every(isAllowed)) {
      throw new Error(`安全限制: 不允许读取本机或内网地址（${hostname}）`);
    }
  };
}
