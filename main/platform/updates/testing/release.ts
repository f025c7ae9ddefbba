import { generateKeyPairSync } from 'node:crypto';
import { mkdirSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { runProgram } from '#main/support/programs/run-program.ts';

const script = join(import.meta.dirname, '../../../../scripts/sign-release.mjs');

/** A publisher with a key of its own, whose releases are signed the way real ones are. */
export function publisher(folder: string) {
  mkdirSync(folder, { recursive: true });
  const { publicKey, privateKey } = generateKeyPairSync('ed25519');
  const pem = join(folder, 'key.pem');
  writeFileSync(pem, privateKey.export({ format: 'pem', type: 'pkcs8' }));
  return {
    key: publicKey.export({ format: 'der', type: 'spki' }).toString('base64'),
    /** Answers the feed. */
    release: async (version: string, name: string, content: Uint8Array): Promise<string> => {
      const file = join(folder, name);
      writeFileSync(file, content);
      const { text } = await runProgram(process.execPath, [script, pem, version, file]);
      return text;
    },
  };
}
