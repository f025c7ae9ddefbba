import { closeSync, openSync, readFileSync, readSync, statSync } from 'node:fs';
import { copyFile, rename } from 'node:fs/promises';
import { writeFileAtomic, writeFileAtomicSync } from '#main/support/files/atomic-file.ts';
import { isMissing, whenFree, whenFreeSync } from '#main/support/files/locks.ts';
import { readImage } from './read-image.ts';

/** A database's first bytes hold its mark and count its changes. */
const HEAD = 100;
const headOf = (image: Uint8Array): string =>
  Buffer.from(image.subarray(0, HEAD)).toString('latin1', 24, 64);

/** Something that this run has never read lies where it would write. */
class Strange extends Error {
  override message = '本地数据文件刚刚被更换，请重试';
}

export interface Found {
  image: Buffer;
  head: string;
  size: number;
}

/**
 * Looks after the file that the database is kept in. It may be away with its drive, held by another program or
 * exchanged at any time, and what lies there unread is never written over.
 */
export class DatabaseFile {
  /** Everything that this run has read or written there. */
  private readonly known = new Set<string>();
  /** What lies there as far as this run knows: all that is open now has come from it. */
  parent: string | undefined;

  constructor(readonly path: string) {}

  /** Throws while another program holds it. */
  isStrange(): boolean {
    let file: number;
    try {
      file = openSync(this.path, 'r');
    } catch (error) {
      if (isMissing(error)) return false;
      throw error;
    }
    try {
      const head = Buffer.alloc(HEAD);
      readSync(file, head);
      return !this.known.has(headOf(head));
    } finally {
      closeSync(file);
    }
  }

  private found(image: Buffer): Found {
    return { image, head: headOf(image), size: image.length };
  }

  /** Undefined when there is nothing. */
  async read(timeoutMs?: number): Promise<Found | undefined> {
    try {
      return this.found(await whenFree(() => readImage(this.path), timeoutMs));
    } catch (error) {
      if (isMissing(error)) return undefined;
      throw error;
    }
  }
  readNow(): Found {
    return this.found(whenFreeSync(() => readFileSync(this.path)));
  }

  /** What was found is part of the open database now, or kept elsewhere. */
  accept({ head }: Pick<Found, 'head'>): void {
    this.known.add(head);
    this.parent = head;
  }

  /** Half a file grows as long as somebody copies it. */
  isUnchanged({ size }: Found): boolean {
    return statSync(this.path, { throwIfNoEntry: false })?.size === size;
  }

  private checkBefore(image: Uint8Array): () => void {
    return () => {
      if (this.isStrange()) throw new Strange();
      this.known.add(headOf(image));
    };
  }

  /** False when something has appeared there that has to be read first. */
  async write(image: Uint8Array): Promise<boolean> {
    try {
      await writeFileAtomic(this.path, image, undefined, this.checkBefore(image));
      this.parent = headOf(image);
      return true;
    } catch (error) {
      if (error instanceof Strange) return false;
      throw error;
    }
  }
  writeNow(image: Uint8Array): void {
    writeFileAtomicSync(this.path, image, this.checkBefore(image));
    this.parent = headOf(image);
  }

  /** Out of the way of the next write, moved or at least copied. */
  async setAside(): Promise<string> {
    const aside = `${this.path}.corrupt.${Date.now()}`;
    await rename(this.path, aside).catch(() => copyFile(this.path, aside));
    return aside;
  }
}
