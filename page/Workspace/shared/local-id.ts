/** An id for a record made on this computer: `newLocalId('task_')` → task_1767000000000_k3x9qa. */
export const newLocalId = (prefix: string): string =>
  `${prefix}${Date.now()}_${Math.random().toString(36).slice(2, 8).padEnd(6, '0')}`;
