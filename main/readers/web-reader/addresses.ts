import { lookup } from 'node:dns/promises';
import { BlockList, isIPv6 } from 'node:net';

// What is read goes to an agent: this machine, the router and the firm's own network are not for it.
// 198.18.0.0/15 is left open, since proxy programs hand it out for every public name.
const PRIVATE_RANGES = [
  '0.0.0.0/8',
  '10.0.0.0/8',
  '100.64.0.0/10',
  '127.0.0.0/8',
  '169.254.0.0/16',
  '172.16.0.0/12',
  '192.0.0.0/24',
  '192.168.0.0/16',
  '224.0.0.0/3',
  '::/96',
  'fc00::/7',
  'fe80::/9',
  'ff00::/8',
];

const familyOf = (address: string) => (isIPv6(address) ? 'ipv6' : 'ipv4');

const privateAddresses = new BlockList();
for (const range of PRIVATE_RANGES) {
  const [network = '', bits] = range.split('/');
  privateAddresses.addSubnet(network, Number(bits), familyOf(network));
}

export const isPublicAddress = (address: string): boolean =>
  !privateAddresses.check(address, familyOf(address));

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

/** A check for one read: it throws unless every address of the URL's host is allowed. Each name is looked up once. */
export function addressCheck(
  isAllowed: (address: string) => boolean,
): (url: string) => Promise<void> {
  const known = new Map<string, Promise<string[]>>();
  return async (url) => {
    // Parsing brings decimal, octal and hexadecimal spellings into the usual form.
    const { hostname } = new URL(url);
    const addresses = known.get(hostname) ?? addressesOf(hostname);
    known.set(hostname, addresses);
    if (!(await addresses).every(isAllowed)) {
      throw new Error(`安全限制: 不允许读取本机或内网地址（${hostname}）`);
    }
  };
}
