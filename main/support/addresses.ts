import { BlockList, isIP, isIPv6 } from 'node:net';

// This machine, the router and the firm's own network.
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

/** Whether the name alone says that the host is this machine or in its own network. */
export function isInner({ hostname }: URL): boolean {
  const host = hostname.replaceAll(/^\[|\]$|\.$/g, '');
  if (isIP(host)) return !isPublicAddress(host);
  return !host.includes('.') || host.endsWith('.localhost');
}
