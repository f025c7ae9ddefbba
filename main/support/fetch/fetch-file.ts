import { constants } from 'node:fs';
import { lstat, open, rm } from 'node:fs/promises';
import { dirname } from 'node:path';
import { moveInto } from '../files/atomic-file.ts';
import { makeFolder } from '../files/make-folder.ts';
import { readable } from '../error-message.ts';
import { noteOf, readNote, writeNote, type Note } from './note.ts';
import { fetchOutside } from './outside.ts';

export interface FileRequest {
  url: string;
  /** Grows here. With the note beside it, a later run can go on. */
  partial: string;
  headers?: Record<string, string>;
  /** The caller will compare the whole file with a digest, so that a mixed one would not pass. */
  checked: boolean;
  signal?: AbortSignal;
  /** `total` is 0 as long as nobody knows it. */
  onProgress: (received: number, total: number) => void;
}

/** After so many bytes the disk is asked to keep them for certain. */
const CHECKPOINT = 8 << 20;

/** A weak tag only promises something alike. */
function validatorOf({ headers }: Response): string | undefined {
  const tag = headers.get('etag');
  return (tag?.startsWith('W/') ? undefined : tag) ?? headers.get('last-modified') ?? undefined;
}

function resumeAt(size: number, note: Note | undefined, { url, checked }: FileRequest): number {
  // Earlier versions left no note: what they fetched is taken to be of this address.
  if (size === 0 || !note) return size;
  if (note.url !== url || !(note.validator ?? checked)) return 0;
  const offset = Math.min(size, note.safe);
  // The last byte of a whole file is fetched again: the server then says whether it is still the same.
  return offset > 0 && offset === note.total ? offset - 1 : offset;
}

async function ask(request: FileRequest, offset: number, note?: Note): Promise<Response> {
  const headers = new Headers({
    'User-Agent': 'Kiv-Zidever/1.0',
    'Accept-Encoding': 'identity',
  });
  for (const [name, value] of Object.entries(request.headers ?? {})) headers.set(name, value);
  if (offset > 0) headers.set('Range', `bytes=${offset}-`);
  if (offset > 0 && note?.validator) headers.set('If-Range', note.validator);
  try {
    return await fetchOutside(request.url, { headers, signal: request.signal });
  } catch (error) {
    throw readable(error);
  }
}

const rangeOf = ({ headers }: Response): [start: number, total: number] | undefined => {
  const range = /^bytes (\d+)-\d+\/(\d+|\*)$/.exec(headers.get('content-range') ?? '');
  return range ? [Number(range[1]), Number(range[2]) || 0] : undefined;
};

/** Whether the answer goes on exactly where the partial file ends, with the same content. */
function continues(response: Response, offset: number, note?: Note): boolean {
  const [start = offset, total = 0] = rangeOf(response) ?? [];
  const same = <Value>(before?: Value, now?: Value): boolean => !before || !now || before === now;
  return (
    start === offset &&
    !response.headers.has('content-encoding') &&
    same(note?.validator, validatorOf(response)) &&
    same(note?.total, total)
  );
}

async function answerFor(request: FileRequest, from: number, note?: Note) {
  const response = await ask(request, from, note);
  const { status } = response;
  if (status < 400 && (status !== 206 || continues(response, from, note)))
    return { response, offset: status === 206 ? from : 0 };
  await response.body?.cancel();
  // Nothing follows what is there, so the next try has to begin anew.
  if (status === 416) await writeNote(request.partial, { url: request.url, total: 0, safe: 0 });
  if (status >= 400) throw new Error(`HTTP ${status}`);
  if (from === 0) throw new Error('服务器只发送了文件的一部分');
  return answerFor(request, 0);
}

/** What an earlier try left. A link in its place is removed: writing through it would change another file. */
async function sizeOfPartial(partial: string): Promise<number> {
  const entry = await lstat(partial).catch(() => undefined);
  if (entry?.isFile() && entry.nlink <= 1 && entry.size > 0) return entry.size;
  if (entry) await rm(partial);
  return 0;
}

/**
 * Fetches a file, going on where an earlier try was cut off if the server still has the same content. Resolves when
 * it is whole and on disk; whatever goes wrong leaves the partial file for the next try.
 */
export async function fetchFile(request: FileRequest): Promise<void> {
  const { url, partial, onProgress } = request;
  const size = await sizeOfPartial(partial);
  const note = await readNote(partial);
  const from = resumeAt(size, note, request);
  onProgress(from, 0);
  const { response, offset } = await answerFor(request, from, note);
  const encoded = response.headers.has('content-encoding');
  const length = Number(response.headers.get('content-length')) || 0;
  const total = encoded ? 0 : rangeOf(response)?.[1] || (length && offset + length);

  let received = offset;
  let safe = offset;
  await makeFolder(dirname(partial));
  const file = await open(partial, size > 0 ? constants.O_RDWR | constants.O_NOFOLLOW : 'wx');
  const keep = async (): Promise<void> => {
    await file.datasync();
    safe = received;
    const validator = validatorOf(response);
    await writeNote(partial, { url, validator, total, safe: encoded ? 0 : safe });
  };
  try {
    await file.truncate(offset);
    await keep();
    onProgress(received, total);
    for await (const part of response.body ?? []) {
      const bytes = part as Uint8Array;
      for (let at = 0; at < bytes.length;)
        at += (await file.write(bytes, at, bytes.length - at, received + at)).bytesWritten;
      received += bytes.length;
      onProgress(received, total);
      if (received - safe >= CHECKPOINT) await keep();
    }
  } catch (error) {
    throw readable(error);
  } finally {
    await keep().finally(() => file.close());
  }
  if (total > 0 && received !== total) throw new Error('文件没有下载完整');
}

export async function discardPartial(partial: string): Promise<void> {
  await rm(partial, { force: true });
  await rm(noteOf(partial), { force: true });
}

/** The finished file takes its place. */
export async function landPartial(partial: string, target: string): Promise<void> {
  await moveInto(partial, target);
  await rm(noteOf(partial), { force: true });
}
