import { dataAddress } from '#page/files/data-address.ts';
import type { ChatAttachment } from '../../stores/records.ts';

export const IMAGE_ACCEPT_TYPES =
  'image/png,image/jpeg,image/jpg,image/gif,image/webp,.png,.jpg,.jpeg,.gif,.webp';
export const DOCUMENT_ACCEPT_TYPES = '.pdf,.jpg,.jpeg,.png,.tiff,.tif,.bmp,.webp,.ofd';

/** Twice what the chips show, for sharp screens. */
const THUMBNAIL_SIZE = 64;

export const isImage = ({ type }: { type: string }): boolean => type.startsWith('image/');

/** A small picture of an image as a data address; undefined for what the browser can't draw. */
export async function thumbnailOf(file: File): Promise<string | undefined> {
  try {
    const picture = await createImageBitmap(file, { resizeHeight: THUMBNAIL_SIZE });
    const canvas = new OffscreenCanvas(picture.width, picture.height);
    canvas.getContext('2d')?.drawImage(picture, 0, 0);
    picture.close();
    return await dataAddress(await canvas.convertToBlob({ type: 'image/webp' }));
  } catch {
    return undefined;
  }
}

export async function readImageAsBase64(file: File): Promise<{ b64: string; name: string }> {
  const address = await dataAddress(file);
  return { b64: address.slice(address.indexOf(',') + 1), name: file.name || 'image.png' };
}

interface Limits {
  maxFiles: number;
  maxSizeMB: number;
}

/** Of the picked files those that may go along: at once, since the question may be sent at once. */
export const attachmentsFrom = (picked: File[], limits: Limits): ChatAttachment[] =>
  picked
    .slice(0, limits.maxFiles)
    .filter((file) => file.size <= limits.maxSizeMB * 1024 * 1024)
    .map((file) => ({ file, name: file.name, type: file.type }));
