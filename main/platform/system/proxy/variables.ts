/** An entry of `no_proxy`: a host with all below it, perhaps with a port. */
function covers(entry: string, { hostname, port, protocol }: URL): boolean {
  const [host = '', only = ''] = entry.replace(/^\*?\./, '').split(':');
  const number = port || (protocol === 'https:' ? '443' : '80');
  const within = hostname === host || hostname.endsWith(`.${host}`);
  return entry === '*' || (within && (only === '' || only === number));
}

/** What the usual variables say; small letters count first, as with other programs. */
export function fromVariables(url: URL, env: NodeJS.ProcessEnv = process.env): URL | undefined {
  const variable = (name: string): string | undefined => env[name] || env[name.toUpperCase()];
  const except = (variable('no_proxy') ?? '')
    .toLowerCase()
    .split(/[\s,]+/)
    .filter(Boolean);
  if (except.some((entry) => covers(entry, url))) return undefined;
  return asProxy(variable(`${url.protocol.slice(0, -1)}_proxy`) ?? variable('all_proxy'));
}

/** Of the kinds of proxy only those that speak HTTP will do. */
export function asProxy(address = ''): URL | undefined {
  const full = address.includes('://') ? address : `http://${address}`;
  return /^https?:/i.test(full) && URL.canParse(full) ? new URL(full) : undefined;
}
