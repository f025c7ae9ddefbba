import { call, event } from '../contract.ts';

export interface PythonInfo {
  available: boolean;
  version?: string;
  path?: string;
}

export interface RpaDepsStatus {
  /** pyautogui and Pillow are both there. */
  available: boolean;
  pyautogui: boolean;
  pywinauto: boolean;
  pillow: boolean;
  missing: string[];
}

export interface RpaStatus {
  pythonAvailable: boolean;
  pythonVersion?: string;
  rpaAvailable: boolean;
  /** Null without an interpreter. */
  deps: RpaDepsStatus | null;
}

export interface RpaAction {
  type:
    | 'click'
    | 'doubleClick'
    | 'rightClick'
    | 'type'
    | 'hotkey'
    | 'scroll'
    | 'moveTo'
    | 'screenshot'
    | 'locateOnScreen'
    | 'wait'
    | 'alert';
  x?: number;
  y?: number;
  text?: string;
  keys?: string[];
  scrollAmount?: number;
  savePath?: string;
  imagePath?: string;
  /** From 0 to 1; 0.8 when absent or 0. */
  confidence?: number;
  /** How long `wait` waits; of any other action, how long it may take. */
  waitSeconds?: number;
  /** In a workflow: milliseconds to wait after the step. */
  interval?: number;
  /** In a workflow: what the step's question says that it acts on. */
  target?: string;
}

export interface RpaActionResult {
  success: boolean;
  action: string;
  /** Also on a step that the user skipped, which counts as a success. */
  error?: string;
  screenshotPath?: string;
  location?: { x: number; y: number; width: number; height: number };
}

export interface RpaWorkflow {
  name: string;
  description: string;
  steps: RpaAction[];
  confirmEachStep: boolean;
  /** For the whole run, questions and retries included. */
  timeoutSeconds: number;
  /** Further attempts after a failed one, each from the first step. */
  retryCount: number;
}

export interface RpaWorkflowResult {
  success: boolean;
  completedSteps: number;
  totalSteps: number;
  /** Of the last attempt. */
  results: RpaActionResult[];
  error?: string;
  durationMs: number;
}

export interface RpaStepEvent {
  step: number;
  total: number;
  result: RpaActionResult;
}

export interface RpaRetryEvent {
  attempt: number;
  maxRetries: number;
}

export const rpaRows = {
  rpa: {
    detectPython: call('rpa:detectPython')<() => PythonInfo>(),
    checkDeps: call('rpa:checkDeps')<() => RpaDepsStatus>(),
    installDeps: call('rpa:installDeps')<() => { success: boolean; error?: string }>(),
    action: call('rpa:action')<(action: RpaAction) => RpaActionResult>(),
    workflow: call('rpa:workflow')<(workflow: RpaWorkflow) => RpaWorkflowResult>(),
    screenshot: call('rpa:screenshot')<() => RpaActionResult>(),
    status: call('rpa:status')<() => RpaStatus>(),
    onStepCompleted: event('rpa:stepCompleted')<RpaStepEvent>(),
    onRetrying: event('rpa:retrying')<RpaRetryEvent>(),
  },
};
