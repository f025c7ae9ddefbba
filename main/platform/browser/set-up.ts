import type { DevTools } from './pipe/devtools.ts';
import type { Site } from './requests.ts';

export interface WindowsSetUp extends Site {
  program: string;
  flags: string[];
  browser: DevTools;
  /** The script that puts the bridge into the page. */
  bridge: string;
  /** Known with the browser's first answer. No window is served by a browser for which it fails. */
  userAgent: Promise<string>;
  outside(url: string): void;
}
