export const nowIso = (): string => new Date().toISOString();

/** One entry of a record's history. */
export interface ChangeLogEntry {
  id: string;
  action: string;
  entityType: string;
  entityId: string;
  fieldName?: string;
  oldValue?: string;
  newValue?: string;
  createdAt: string;
}

/** Nothing keeps a record's history yet, so it is empty for every record. */
export const loadChangeLog = (
  _entityType?: string,
  _entityId?: string,
  _limit = 50,
): ChangeLogEntry[] => [];
