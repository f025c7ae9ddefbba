/*
 * Offers the system clipboard through a native package, asking whether a kind of content is there
 * before reading it: missing text reads as empty, a missing picture as undefined.
 */
import { createRequire } from 'node:module';
import type * as Native from '@mariozechner/clipboard';
import type { Clipboard } from '../platform.ts';

const load = createRequire(import.meta.url);
/**
 * Loaded at first use, so importing this module doesn't need the package.
 */
const native = (): typeof Native => load('@mariozechner/clipboard') as typeof Native;

export const clipboard: Clipboard = {
  readText: async () => (native().hasText() ? native().getText() : ''),
  readHtml: async () => (native().hasHtml() ? native().getHtml() : ''),
  writeText: async (text) => native().setText(text),
  readImage: async () =>
    native().hasImage() ? Buffer.from(await native().getImageBase64(), 'base64') : undefined,
  writeImage: async (png) => native().setImageBinary([...png]),
};
