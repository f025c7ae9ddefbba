import { open } from 'node:fs/promises';

/** As many as Node has threads for files. Filling fresh memory is what takes the time, and they share that. */
const PARTS = 4;

/** The whole file, which may be large. */
export async function readImage(path: string): Promise<Buffer> {
  const file = await open(path);
  try {
    const status = await file.stat();
    // Windows opens a folder like an empty file.
    if (status.isDirectory()) throw Object.assign(new Error('a folder'), { code: 'EISDIR' });
    const { size } = status;
    const image = Buffer.alloc(size);
    const border = (part: number): number => Math.floor((size * part) / PARTS);
    const readPart = async (_: unknown, part: number): Promise<void> => {
      const end = border(part + 1);
      for (let at = border(part); at < end;) {
        const { bytesRead } = await file.read(image, at, end - at, at);
        if (bytesRead === 0) throw new Error('文件在读取时被改动');
        at += bytesRead;
      }
    };
    await Promise.all(Array.from({ length: PARTS }, readPart));
    return image;
  } finally {
    await file.close();
  }
}
