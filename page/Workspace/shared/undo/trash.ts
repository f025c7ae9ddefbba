import { listWithIds, storedRecord } from '#page/files/stored-record.ts';

/** A deleted record, whole, for as long as somebody might want it back. */
interface SoftDeleteRecord {
  id: string;
  /** The kind of record, such as "brand". */
  type: string;
  data: unknown;
  deletedAt: number;
  deletedBy: string;
}

const TRASH_RETENTION_DAYS = 30;

const DAY_MS = 86_400_000;

const trash = storedRecord({
  key: 'kiv-soft-delete-trash',
  name: '回收站',
  schema: listWithIds<SoftDeleteRecord>(),
  fallback: () => [],
});

/** The trash, newest first, without what has lain there for too long. */
export function loadSoftDeleteTrash(): SoftDeleteRecord[] {
  const oldest = Date.now() - TRASH_RETENTION_DAYS * DAY_MS;
  return trash.read().filter((record) => record.deletedAt > oldest);
}

export const addToSoftDeleteTrash = (record: SoftDeleteRecord): boolean =>
  trash.write([record, ...loadSoftDeleteTrash()]);
