import { stat } from 'node:fs/promises';
import { platform } from '../../platform/index.ts';
import { mainPage } from '../../support/page-link.ts';

/** The state that a file was attached in. Another one might not be what the user meant to send. */
async function stateOf(path: string): Promise<string> {
  const { size, mtimeMs } = await stat(path);
  return JSON.stringify({ attached: path, size, mtimeMs });
}

async function noteOf(path: string): Promise<string | null> {
  if (!path) return null;
  return platform.secrets.seal(await stateOf(path));
}

/** Sealed, so that the page gets no other file with them than one that the user gave it. */
export async function noteFiles(files: number): Promise<(string | null)[]> {
  const paths = (await mainPage.window?.placesOfFiles(files)) ?? [];
  return Promise.all(paths.map((path) => noteOf(path).catch(() => null)));
}

/** Undefined when the file is gone or changed, or the note isn't ours. */
async function placeIn(note: string): Promise<string | undefined> {
  try {
    const state = platform.secrets.unseal(note);
    const { attached } = JSON.parse(state) as { attached: string };
    return (await stateOf(attached)) === state ? attached : undefined;
  } catch {
    return undefined;
  }
}

export async function findFiles(field: number, notes: string[]): Promise<boolean[]> {
  const places = await Promise.all(notes.map(placeIn));
  const there = places.filter((place) => place !== undefined);
  if (there.length > 0) await mainPage.window?.putFiles(field, there);
  return places.map((place) => place !== undefined);
}
