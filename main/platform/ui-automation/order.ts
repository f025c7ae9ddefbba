// What `Desktop.cs` is told, and what it answers.

type UiOrder = {
  /** The first of these that has a window is meant. */
  processes: string[];
} & (
  | { task: 'read' }
  | { task: 'act'; type: string; target: string; text: string; key: string; waitMs: number }
);

export type UiAnswer =
  | { success: true; windowTitle?: string; messages?: { content: string }[]; target?: string }
  | { success: false; error: string };

export type UiAutomation = (order: UiOrder, signal?: AbortSignal) => Promise<UiAnswer>;

export const NO_WINDOW = 'Target window not found';
