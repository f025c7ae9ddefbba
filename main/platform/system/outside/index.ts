/*
 * Gives the program one way to open things outside itself, whatever the platform. It picks the
 * opener for the running system, with the Linux one for all but Windows and macOS, and puts the
 * common checks in front: paths are made absolute, and addresses must be of the web or mail.
 */
import { spawn } from 'node:child_process';
import { resolve } from 'node:path';
import { logger } from '../../../support/logger.ts';
import type { Outside } from '../../platform.ts';
import { linux } from './linux.ts';
import { mac } from './mac.ts';
import { windows } from './windows.ts';
import type { Opener, Program } from './opener.ts';

const openers: Record<string, Opener> = { win32: windows, darwin: mac };

export function outside(program: Program): Outside {
  const { open, showInFolder, registerSchemes } = openers[process.platform] ?? linux;
  return {
    openPath: async (path) => {
      await open(resolve(path));
    },
    openUrl: async (url) => {
      // Throws for text that is no address, and encodes the rest: `报告` in a path becomes
      // `%E6%8A%A5%E5%91%8A`.
      const address = new URL(url);
      if (!['http:', 'https:', 'mailto:'].includes(address.protocol))
        throw new Error(`不是网页地址：${url}`);
      await open(address.href);
    },
    showInFolder: async (path) => {
      await showInFolder(resolve(path));
    },
    registerSchemes: (schemes) => registerSchemes(schemes, program),
    startDetached: (name, args) => {
      const child = spawn(name, args, { detached: true, stdio: 'ignore' });
      // A program that can't be started is reported here, after `startDetached` has returned.
      // Without a listener the error would end this process.
      child.on('error', (error) => logger.error('Outside', `${name} did not start`, error.message));
      child.unref();
    },
  };
}
