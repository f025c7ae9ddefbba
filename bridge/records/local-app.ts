import type { Done } from '../shell.ts';
import type { DocGenRequest, DocGenResult } from './documents.ts';

/** 0 acts at once, 1 tells the user, 2 asks, 3 warns that it can't be undone. */
export type SecurityLevel = 0 | 1 | 2 | 3;

export interface AppLaunchRequest {
  action: 'open_file' | 'open_app' | 'open_url' | 'mailto';
  target: string;
  /** Follow the file when it is opened with a named program. */
  args?: string[];
  /** A listed program to open the file with; any other is ignored. */
  withApp?: string;
}

export interface CliExecRequest {
  command: string;
  args: string[];
  /** The user is asked at level 2 at least. */
  securityLevel: SecurityLevel;
  timeout?: number;
  workingDir?: string;
}

/** The output and the exit code are there when the program ran. */
export type CommandRunResult = Done & { stdout?: string; stderr?: string; exitCode?: number };

export interface LocalAppNotice {
  level: 1;
  message: string;
  detail?: string;
}

export type LocalPipelineStep =
  | { action: 'docgen'; params: DocGenRequest }
  | { action: 'open'; params: AppLaunchRequest }
  | { action: 'copy'; params: { source: string; destination: string } }
  | { action: 'rename'; params: { from: string; to: string } }
  | { action: 'archive'; params?: object };

/** Paths are those really written. */
export type LocalPipelineOutput =
  | DocGenResult
  | CommandRunResult
  | { copied: true; source: string; destination: string }
  | { renamed: true; from: string; to: string }
  | { success: false; archived: false; message: string };

export interface LocalPipelineResult {
  /** Every step that was sent has succeeded. */
  success: boolean;
  completedSteps: number;
  totalSteps: number;
  results: {
    step: number;
    action: string;
    success: boolean;
    output?: LocalPipelineOutput;
    error?: string;
  }[];
}

export interface DetectedApp {
  /** Such as `QianNiu`; a command-line tool's ends in " (CLI)". */
  name: string;
  available: boolean;
  path?: string;
}

export interface SystemInfo {
  platform: string;
  arch: string;
  shellVersion: string;
  appVersion: string;
  locale: string;
  timezone: string;
  homeDir: string;
  tempDir: string;
}
