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

/**
 * The checks of one read: they throw unless every address of the URL's host is allowed, and the one that answered. Each
 * name is looked up once.
 */
export function addressCheck(isAllowed: (address: string) => boolean) {
  const known = new Map<string, Promise<string[]>>();
  function checkAll(addresses: string[], { hostname }: URL): void {
    if (!addresses.every(isAllowed))
      throw new Error(`安全限制: 不允许读取本机或内网地址（${hostname}）`);
  }
  const checkAddress = (address: string, url: string): void => checkAll([address], new URL(url));
  async function checkRequest(text: string): Promise<void> {
    // Parsing brings decimal, octal and hexadecimal spellings into the usual form.
    const url = new URL(text);
    const { hostname } = url;
    const addresses = known.get(hostname) ?? addressesOf(hostname);
    known.set(hostname, addresses);
    const found = await addresses.catch(async (error: unknown) => {
      if (await isLeftToProxy(url)) return [];
      throw error;
    });
    checkAll(found, url);
  }
  return { checkRequest, checkAddress };
}
