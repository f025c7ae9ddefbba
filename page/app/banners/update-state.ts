/** What the updater reports; versions come with offers and installations only. */
export type UpdateStatus =
  | { status: 'available' | 'installing'; version?: string }
  | {
      status: 'downloading';
      version?: string;
      progress?: number;
      bytesPerSecond?: number;
      transferred?: number;
      total?: number;
    }
  | { status: 'error'; error?: string };

export interface UpdateShown {
  status: UpdateStatus | undefined;
  dismissed: boolean;
}

export const nothingNew: UpdateShown = { status: undefined, dismissed: false };

/** Progress reports don't repeat which version is coming; an error doesn't bring back what was put away. */
export const withStatus = (shown: UpdateShown, next: UpdateStatus): UpdateShown => {
  const version = shown.status && 'version' in shown.status ? shown.status.version : undefined;
  return {
    status: next.status === 'downloading' && !next.version && version ? { ...next, version } : next,
    dismissed: next.status === 'error' && shown.dismissed,
  };
};

export function formatTransferSize(bytes: number): string {
  if (bytes < 1024) return `${Math.floor(bytes)} B`;
  if (bytes < 1_048_576) return `${(bytes / 1024).toFixed(1)} KB`;
  return `${(bytes / 1_048_576).toFixed(1)} MB`;
}
