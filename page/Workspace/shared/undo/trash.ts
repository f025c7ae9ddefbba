/** A deleted record, whole, for as long as somebody might want it back. */
export interface SoftDeleteRecord {
  id: string;
  /** The kind of record, such as "brand". */
  type: string;
  data: unknown;
  deletedAt: number;
  deletedBy: string;
}

export const TRASH_RETENTION_DAYS = 30;

const TRASH_KEY = 'kiv-soft-delete-trash';
const DAY_MS = 86_400_000;

/** The trash, newest first, without what has lain there for too long. */
export function loadSoftDeleteTrash(): SoftDeleteRecord[] {
  const oldest = Date.now() - TRASH_RETENTION_DAYS * DAY_MS;
  try {
    const records: unknown = JSON.parse(localStorage.getItem(TRASH_KEY) ?? '[]');
    if (!Array.isArray(records)) return [];
    return (records as SoftDeleteRecord[]).filter((record) => record.deletedAt > oldest);
  } catch {
    return [];
  }
}

export function addToSoftDeleteTrash(record: SoftDeleteRecord): void {
  localStorage.setItem(TRASH_KEY, JSON.stringify([record, ...loadSoftDeleteTrash()]));
}
