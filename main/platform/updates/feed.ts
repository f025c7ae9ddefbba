import { createPublicKey, verify } from 'node:crypto';
import { readable } from '../../support/error-message.ts';
import { fetchOutside } from '../../support/fetch/outside.ts';

/** What the feed offers. */
export interface Release {
  /** Three numbers. */
  version: string;
  /** Address of the package, seen from the feed's. */
  file: string;
  size: number;
  sha256: string;
}

/**
 * The feed is two lines: the release as JSON and its Ed25519 signature in Base64. Only what the key's owner signed is
 * ever looked at.
 */
function readRelease(text: string, key: string | undefined): Release {
  if (!key) throw new Error('没有设置更新公钥');
  const [release = '', signature = ''] = text.split(/\r?\n/);
  const publicKey = createPublicKey({
    key: Buffer.from(key, 'base64'),
    format: 'der',
    type: 'spki',
  });
  if (!verify(null, Buffer.from(release), publicKey, Buffer.from(signature, 'base64')))
    throw new Error('更新信息的签名无效');
  return JSON.parse(release) as Release;
}

async function fetchText(url: string): Promise<string> {
  try {
    const response = await fetchOutside(url, { signal: AbortSignal.timeout(15_000) });
    if (!response.ok)
      throw new Error(`更新服务器暂时不可用（HTTP ${response.status}），请稍后再检查`);
    return await response.text();
  } catch (error) {
    throw readable(error);
  }
}

export const fetchRelease = async (feed: string, key: string | undefined): Promise<Release> =>
  readRelease(await fetchText(feed), key);

export function isNewer(version: string, than: string): boolean {
  const [a, b] = [version, than].map((text) => text.split('.').map(Number));
  const place = a!.findIndex((part, index) => part !== b![index]);
  return place >= 0 && a![place]! > (b![place] ?? 0);
}
