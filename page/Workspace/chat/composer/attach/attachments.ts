/*
 * Decides which files may go with a question and prepares images for showing and handing over.
 * `attach` is the way in: it tests each picked file, stores the accepted ones in the draft and
 * raises one toast for each kind of refusal. The list of endings serves both the picker and this
 * test, so the two agree.
 */
import { dataAddress } from '#page/files/data-address.ts';
import { shorten } from '#page/ui/format/index.ts';
import { addToast } from '#page/ui/overlays/toasts/toasts.ts';
import { READ_HERE } from '../../engine/attached-files.ts';
import { DraftStore } from '../../stores/draft-store.ts';

export const IMAGE_ACCEPT_TYPES =
  'image/png,image/jpeg,image/jpg,image/gif,image/webp,.png,.jpg,.jpeg,.gif,.webp';
const ENDINGS = '.pdf,.jpg,.jpeg,.png,.tiff,.tif,.bmp,.webp,.ofd'.split(',').concat(READ_HERE);
export const DOCUMENT_ACCEPT_TYPES = ENDINGS.join();

/** Twice what the chips show, for sharp screens. */
const THUMBNAIL_SIZE = 64;

export const isImage = ({ type }: { type: string }): boolean => type.startsWith('image/');

/** A small picture of an image as a data address; undefined for what the browser can't draw. */
export async function thumbnailOf(file: File): Promise<string | undefined> {
  try {
    // Only the height is given, so the width follows in proportion: 1600 by 800 becomes 128 by 64.
    const picture = await createImageBitmap(file, { resizeHeight: THUMBNAIL_SIZE });
    const canvas = new OffscreenCanvas(picture.width, picture.height);
    canvas.getContext('2d')?.drawImage(picture, 0, 0);
    // Frees the bitmap's memory without waiting for garbage collection.
    picture.close();
    return await dataAddress(await canvas.convertToBlob({ type: 'image/webp' }));
  } catch {
    return undefined;
  }
}

export async function readImageAsBase64(file: File): Promise<{ b64: string; name: string }> {
  const address = await dataAddress(file);
  // Cuts off the head of the data address: `data:image/png;base64,AAAA` gives `AAAA`.
  return { b64: address.slice(address.indexOf(',') + 1), name: file.name || 'image.png' };
}

const MAX_FILES = 10;
const MAX_SIZE_MB = 20;

/** Why a file can't go along, whatever else does. */
function refusalOf({ name, size }: File): string | undefined {
  // The ending decides, not the type, and capitals don't matter: `SCAN.PDF` passes.
  if (!ENDINGS.some((ending) => name.toLowerCase().endsWith(ending)))
    return '未添加：只支持 Word、Excel、PDF、图片、CSV 和文本文件';
  if (size === 0) return '未添加：文件是空的';
  // The limit itself is allowed: 20 × 1,048,576 = 20,971,520 bytes pass, one more does not.
  return size > MAX_SIZE_MB * 2 ** 20 ? `未添加：超过 ${MAX_SIZE_MB}MB` : undefined;
}

const NAMED = 3;

/**
 * Of five files it names the first three and then gives the total, 5.
 */
function named(files: File[]): string {
  const names = files.slice(0, NAMED).map(({ name }) => `「${shorten(name, 30)}」`);
  return names.join('') + (files.length > NAMED ? `等 ${files.length} 个文件` : '');
}

/** Puts files with the next question, and says which can't go along, and why. */
export function attach(picked: File[]): void {
  const { attachments, setAttachments } = DraftStore.getState();
  const all = [...attachments];
  const refused = new Map<string, File[]>();
  for (const file of picked) {
    // Counts what this round has already added. With 8 files attached and 4 good ones picked, two
    // go in and two are refused.
    const isFull = all.length >= MAX_FILES;
    // A file's own fault is named before the full list, as removing others wouldn't help it.
    const reason = refusalOf(file) ?? (isFull && `未添加：一次最多 ${MAX_FILES} 个文件`);
    if (reason) refused.set(reason, [...(refused.get(reason) ?? []), file]);
    else all.push({ file, name: file.name, type: file.type });
  }
  if (all.length > attachments.length) setAttachments(all);
  for (const [reason, files] of refused) addToast(named(files) + reason, 'error');
}
