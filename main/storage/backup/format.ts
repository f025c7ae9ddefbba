import {
  createCipheriv,
  createDecipheriv,
  randomBytes,
  scrypt,
  type ScryptOptions,
} from 'node:crypto';
import { promisify } from 'node:util';

const ALGORITHM = 'aes-256-gcm';
const TAG_BYTES = 16;
const COST = { N: 16_384, r: 8, p: 1 };
/** Files of the first version carry no salt of their own. */
const FIRST_SALT = Buffer.from('qrv-wardrobe-pin');

const derive = promisify<string, Buffer, number, ScryptOptions, Buffer>(scrypt);
const keyOf = (password: string, salt: Buffer): Promise<Buffer> => derive(password, salt, 32, COST);

interface Header {
  v: number;
  algo: string;
  iv: string;
  tag: string;
  salt?: string;
}

/** One line of JSON, then the encrypted image. Each file gets a password of its own. */
export async function sealImage(
  image: Uint8Array,
): Promise<{ file: Uint8Array; password: string }> {
  const password = randomBytes(16).toString('hex');
  const [iv, salt] = [randomBytes(16), randomBytes(16)];
  const cipher = createCipheriv(ALGORITHM, await keyOf(password, salt), iv, {
    authTagLength: TAG_BYTES,
  });
  const sealed = [cipher.update(image), cipher.final()];
  const header: Header = {
    v: 2,
    algo: ALGORITHM,
    iv: iv.toString('hex'),
    tag: cipher.getAuthTag().toString('hex'),
    salt: salt.toString('hex'),
  };
  return { file: Buffer.concat([Buffer.from(`${JSON.stringify(header)}\n`), ...sealed]), password };
}

interface SealedImage {
  iv: Buffer;
  tag: Buffer;
  salt: Buffer;
  content: Buffer;
}

/** Undefined without a header line; a header that says too little throws. */
export function parseBackup(file: Buffer): SealedImage | undefined {
  const end = file.indexOf('\n');
  if (end === -1) return undefined;
  const { iv, tag, salt } = JSON.parse(file.toString('utf8', 0, end)) as Header;
  return {
    iv: Buffer.from(iv, 'hex'),
    tag: Buffer.from(tag, 'hex'),
    salt: salt ? Buffer.from(salt, 'hex') : FIRST_SALT,
    content: file.subarray(end + 1),
  };
}

/** Undefined when the password is wrong or the file was changed: the two can't be told apart. */
export async function openImage(
  { iv, tag, salt, content }: SealedImage,
  password: string,
): Promise<Uint8Array | undefined> {
  const key = await keyOf(password, salt);
  try {
    const cipher = createDecipheriv(ALGORITHM, key, iv, { authTagLength: TAG_BYTES });
    cipher.setAuthTag(tag);
    return Buffer.concat([cipher.update(content), cipher.final()]);
  } catch {
    return undefined;
  }
}
