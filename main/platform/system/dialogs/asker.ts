import type { FileFilter } from '../../platform.ts';
import type { WindowMark } from '../window-mark.ts';

export interface FileQuestion {
  kind: 'open' | 'several' | 'save' | 'folder';
  title: string;
  /** Where the dialog opens. */
  folder: string;
  name: string;
  filters: FileFilter[];
}

export interface MessageQuestion {
  kind: 'info' | 'question' | 'warning' | 'error';
  title: string;
  message: string;
  detail: string;
  buttons: string[];
  cancel: number;
}

export interface Belongs {
  owner?: Partial<WindowMark>;
  /** Closes the dialog. */
  signal: AbortSignal;
}

export interface MessageAnswer {
  /** Undefined when closed without one. */
  button: number | undefined;
  /** How long the box was there, as near as the system tells. */
  afterMs: number;
}

/** How one system asks. */
export interface Asker {
  /** Empty when cancelled. */
  files: (question: FileQuestion, to: Belongs) => Promise<string[]>;
  message: (question: MessageQuestion, to: Belongs) => Promise<MessageAnswer>;
}
