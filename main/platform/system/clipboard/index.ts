import { createRequire } from 'node:module';
import type * as Native from '@mariozechner/clipboard';
import type { Clipboard } from '../../platform.ts';
import { linux } from './linux.ts';

const load = createRequire(import.meta.url);
const native = (): typeof Native => load('@mariozechner/clipboard') as typeof Native;

const others: Clipboard = {
  isEmpty: async () => native().availableFormats().length === 0,
  readText: async () => (native().hasText() ? native().getText() : ''),
  readHtml: async () => (native().hasHtml() ? native().getHtml() : ''),
  writeText: async (text) => native().setText(text),
  readImage: async () =>
    native().hasImage() ? Buffer.from(await native().getImageBase64(), 'base64') : undefined,
  writeImage: async (png) => native().setImageBinary([...png]),
};

/** The package would open a new connection at each call under X11, until nobody gets one any more. */
export const clipboard: Clipboard = process.platform === 'linux' ? linux : others;
