import { spawnSync } from 'node:child_process';
import { createRequire } from 'node:module';
import type * as Native from '@napi-rs/keyring';
import { credentials } from '../os/windows/credentials.ts';
import type { KeyStore } from './key-store.ts';

const load = createRequire(import.meta.url);

/** A locked store on Linux asks for its password and holds the whole program up meanwhile, so it is asked first. */
function checkOpen(): void {
  if (process.platform !== 'linux') return;
  const { DBUS_SESSION_BUS_ADDRESS = `unix:path=${process.env['XDG_RUNTIME_DIR']}/bus` } =
    process.env;
  const call = [
    '--session',
    '--print-reply=literal',
    '--dest=org.freedesktop.secrets',
    '/org/freedesktop/secrets/aliases/default',
    'org.freedesktop.DBus.Properties.Get',
    'string:org.freedesktop.Secret.Collection',
    'string:Locked',
  ];
  // Sealing can't wait for an event, so neither can this.
  const { stdout, stderr, error } = spawnSync('dbus-send', call, {
    env: { ...process.env, DBUS_SESSION_BUS_ADDRESS },
    encoding: 'utf8',
    timeout: 3000,
  });
  if (!stdout?.includes('boolean false')) {
    throw new Error(error?.message ?? (stderr.trim() || 'the store is locked'));
  }
}

export function systemStore(service: string): KeyStore {
  // The package would need a runtime library there that not every Windows has.
  if (process.platform === 'win32') return credentials(service);
  const entry = (id: string): Native.Entry => {
    checkOpen();
    const { Entry } = load('@napi-rs/keyring') as typeof Native;
    // Linux has another store that forgets everything at shutdown.
    return new Entry(service, id, { linux: { store: 'secret-service' } });
  };
  return {
    read: (id) => {
      const key = entry(id).getSecret();
      return key ? Uint8Array.from(key) : undefined;
    },
    write: (id, key) => entry(id).setSecret(key),
  };
}
