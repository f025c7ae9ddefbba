import { createRequire } from 'node:module';
import type * as Native from '@mariozechner/clipboard';
import type { Clipboard } from '../../platform.ts';
import { linux } from './linux.ts';
import { keepOnWindows } from './windows.ts';

const load = createRequire(import.meta.url);
const native = (): typeof Native => load('@mariozechner/clipboard') as typeof Native;
const onWindows = process.platform === 'win32';

const others: typeof linux = {
  isEmpty: async () => native().availableFormats().length === 0,
  readText: async () =>
    native().hasText() ? (await native().getText()).replaceAll('\r\n', '\n') : '',
  readHtml: async () => (native().hasHtml() ? native().getHtml() : ''),
  // Many programs of Windows show a line's end only when it is written in its own way.
  writeText: async (text) => native().setText(onWindows ? text.replaceAll(/\r?\n/g, '\r\n') : text),
  readImage: async () =>
    native().hasImage() ? Buffer.from(await native().getImageBase64(), 'base64') : undefined,
  writeImage: async (png) => native().setImageBinary([...png]),
};

/** The package would open a new connection at each call under X11, until nobody gets one any more. */
const content = process.platform === 'linux' ? linux : others;

/** Text or picture. */
async function keep(): Promise<() => Promise<void>> {
  const text = await content.readText();
  const image = text ? undefined : await content.readImage();
  return () => (image ? content.writeImage(image) : content.writeText(text));
}

export const clipboard: Clipboard = { ...content, keep: onWindows ? keepOnWindows : keep };
