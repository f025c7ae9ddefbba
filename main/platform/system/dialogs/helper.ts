import type { ProgramResult } from '#main/support/programs/run-program.ts';
import type { FileFilter } from '../../platform.ts';
import type { FileQuestion, MessageQuestion } from './asker.ts';

/** A desktop's program for dialogs: what to call it with, and what it says back. */
export interface Helper {
  name: string;
  files: (question: FileQuestion) => string[];
  /** The chosen paths in what it printed. */
  paths: (text: string) => string[];
  message: (question: MessageQuestion) => string[];
  /** Undefined when closed without a button. */
  pressed: (result: ProgramResult, question: MessageQuestion) => number | undefined;
}

/** These programs tell capitals from small letters; people's files are named either way. */
const anyCase = (extension: string): string =>
  extension.replaceAll(/[a-z]/gi, (letter) => `[${letter.toLowerCase()}${letter.toUpperCase()}]`);

export const patterns = ({ extensions }: FileFilter): string =>
  extensions.map((extension) => (extension === '*' ? '*' : `*.${anyCase(extension)}`)).join(' ');

export const wholeText = ({ message, detail }: MessageQuestion): string =>
  detail ? `${message}\n\n${detail}` : message;
