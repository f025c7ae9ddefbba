import type { Listen } from './platform.ts';

/** One thing that happens, and those who want to hear of it. */
export function signal<Args extends unknown[] = []>(): {
  listen: Listen<Args>;
  emit: (...args: Args) => void;
} {
  const listeners = new Set<{ run: (...args: Args) => void }>();
  return {
    listen: (run) => {
      const entry = { run };
      listeners.add(entry);
      return () => void listeners.delete(entry);
    },
    emit: (...args) => {
      for (const { run } of listeners) run(...args);
    },
  };
}
