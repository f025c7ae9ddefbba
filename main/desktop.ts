import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { browserPlatform } from './platform/browser/index.ts';
import type { Launcher } from './platform/browser/launcher.ts';
import type { Platform } from './platform/index.ts';
import { updates } from './platform/updates/index.ts';
import { product } from './product.ts';
import { devServerUrl, getIconPath, isDev } from './shell/main-window.ts';
import { contentSecurityPolicy, userAgent } from './shell/policy.ts';
import { serviceAddress } from './support/service-address.ts';

const here = import.meta.dirname;

/** The desktop this program runs on: our windows in the installed browser, everything else from the system. */
export function desktop(launcher: Launcher): Platform {
  const { version, productName } = product;
  const service = serviceAddress();
  return browserPlatform({
    app: { name: productName, version, packaged: false },
    // A fixed origin without a port: nobody else can ask it, and what the page keeps stays with it.
    origin: isDev() ? new URL(devServerUrl()).origin : 'http://kiv-zidever.localhost',
    root: isDev() ? undefined : join(here, '..', 'page'),
    policy: contentSecurityPolicy(service, isDev()),
    service: service.http,
    bridge: readFileSync(join(here, 'zidever-bridge.js'), 'utf8'),
    userAgent: (engine) => userAgent(engine, version),
    updates: updates(product.updates),
    icon: getIconPath(),
    launcher,
  });
}
