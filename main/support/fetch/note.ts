import { readFile } from 'node:fs/promises';
import { writeFileAtomic } from '../files/atomic-file.ts';

/** What a partial file came from. */
export interface Note {
  url: string;
  /** The server's mark for this very content. */
  validator?: string;
  /** 0 where the server didn't say. */
  total: number;
  /** So many bytes have reached the disk for certain; after a power cut the rest may be a gap. */
  safe: number;
}

export const noteOf = (partial: string): string => `${partial}.json`;

/** A damaged note vouches for nothing. */
export async function readNote(partial: string): Promise<Note | undefined> {
  try {
    return JSON.parse(await readFile(noteOf(partial), 'utf8')) as Note;
  } catch (error) {
    const missing = (error as NodeJS.ErrnoException).code === 'ENOENT';
    return missing ? undefined : { url: '', total: 0, safe: 0 };
  }
}

export const writeNote = (partial: string, note: Note): Promise<void> =>
  writeFileAtomic(noteOf(partial), JSON.stringify(note));
