/**
 * An id for what is made on this computer: `makeLocalId('task_')` → task_1767000000000_k3x9qa. The
 * prefix's last character stands between the other parts too; base 36 writes the time shorter.
 */
export const makeLocalId = (prefix = '', base = 10): string =>
  prefix +
  Date.now().toString(base) +
  (prefix.at(-1) ?? '-') +
  Math.random().toString(36).slice(2, 8).padEnd(6, '0');

export const isLocalId = (id: string): boolean => /^[a-z]+_\d{13}_[0-9a-z]{6}$/.test(id);
