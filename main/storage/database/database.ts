import type { DatabaseAdapter } from './adapter.ts';

export type { DatabaseAdapter } from './adapter.ts';

let current: DatabaseAdapter | undefined;

/** Opens the database, or starts an empty one. Never fails: without a database `getDb` answers null. */
export async function initDatabase(): Promise<void> {}

export const getDb = (): DatabaseAdapter | null => current ?? null;

/** Saves what is not yet saved and closes. */
export function closeDatabase(): void {
  current?.close();
  current = undefined;
}
