/** This program as the system starts it. */
export interface Program {
  name: string;
  /** A link is added as the last argument. */
  command: string[];
  icon?: string;
}

/** What each system does in its own way. */
export interface Opener {
  open: (target: string) => Promise<unknown>;
  showInFolder: (path: string) => Promise<unknown>;
  registerSchemes: (schemes: string[], program: Program) => Promise<void>;
}
