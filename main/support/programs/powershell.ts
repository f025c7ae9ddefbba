import { win32 } from 'node:path';

/** A program of Windows by its full path: by its bare name, one planted in the working folder would run. */
export const systemProgram = (name: string): string =>
  win32.join(process.env['SystemRoot'] ?? 'C:\\Windows', 'System32', name);

export const powershell = (): string => systemProgram('WindowsPowerShell/v1.0/powershell.exe');
