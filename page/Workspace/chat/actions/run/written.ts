import { isRecord } from '#page/service/requests/schema.ts';
import { fileNameOf } from '#page/ui/format/index.ts';

/** By their names, since the program was started: an answer can wait for the next conversation. */
const written = new Set<string>();

/** Without the number that a taken name got, in the form in which systems compare names. */
export const nameOf = (path: string): string =>
  fileNameOf(path)
    .normalize('NFC')
    .toLowerCase()
    .replace(/ \(\d+\)(?=\.\w+$|$)/, '');

/** Remembers the files that an action has made. */
export function noteWritten(output: unknown): void {
  if (!isRecord(output)) return;
  const { filePath, outputPath, outputFiles } = output;
  for (const path of [filePath, outputPath, outputFiles].flat())
    if (typeof path === 'string') written.add(nameOf(path));
}

/** Whether an answer has had this file made. The way to the exports can be written in many ways, but goes through them. */
export const isWritten = (path: string): boolean =>
  /[/\\]exports[/\\]/i.test(path) || written.has(nameOf(path));
