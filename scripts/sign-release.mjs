// Prints the update feed for a package: `node scripts/sign-release.mjs KEY.pem VERSION PACKAGE > feed.txt`.
// The package is then served beside the feed.
import { createHash, createPrivateKey, sign } from 'node:crypto';
import { readFileSync } from 'node:fs';
import { basename } from 'node:path';

const [key, version, file] = process.argv.slice(2);
if (!key || !file || !/^\d+\.\d+\.\d+$/.test(version)) {
  console.error('用法：node scripts/sign-release.mjs 私钥.pem 版本号（如 1.2.0） 安装包');
  process.exit(1);
}
const bytes = readFileSync(file);
const release = JSON.stringify({
  version,
  file: encodeURIComponent(basename(file)),
  size: bytes.length,
  sha256: createHash('sha256').update(bytes).digest('hex'),
});
const signature = sign(null, Buffer.from(release), createPrivateKey(readFileSync(key)));
console.log(`${release}\n${signature.toString('base64')}`);
