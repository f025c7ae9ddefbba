import * as z from 'zod/mini';
import { storedRecord } from '#page/files/stored-record.ts';
import type { ParsedOrders } from '../orders/parse.ts';

const optionalText = z.optional(z.string());

const connection = z.looseObject({
  id: z.string(),
  provider: z.string(),
  name: z.string(),
  enabled: z.boolean(),
  lastSyncAt: optionalText,
  /** "success" only when every line was taken; else "partial" or "empty". */
  lastSyncStatus: optionalText,
  syncInterval: z.optional(z.number()),
  config: z.looseObject({
    filename: optionalText,
    rowCount: optionalText,
    droppedCount: optionalText,
    dirPath: optionalText,
  }),
  createdAt: optionalText,
});

/** One import, as the list of data sources remembers it. */
export type ErpConnection = z.infer<typeof connection>;

export const { read: loadErpConnections, write: saveErpConnections } = storedRecord<
  ErpConnection[]
>({
  key: 'kiv-erp-connections',
  name: 'ERP 数据源列表',
  schema: z.array(connection),
  fallback: () => [],
});

let lastStamp = 0;

/** For a picked file, or with `dirPath` for a watched one. */
export function newConnection(
  filename: string,
  { rows, dropped }: Pick<ParsedOrders, 'rows' | 'dropped'>,
  dirPath?: string,
): ErpConnection {
  // Files that arrive together must not share an id.
  lastStamp = Math.max(lastStamp + 1, Date.now());
  const now = new Date().toISOString();
  return {
    id: `${dirPath ? 'watch' : 'csv'}-${lastStamp}`,
    provider: dirPath ? 'watch_dir' : 'manual_csv',
    name: dirPath ? `自动导入: ${filename}` : filename,
    enabled: true,
    lastSyncAt: now,
    lastSyncStatus: rows.length === 0 ? 'empty' : dropped > 0 ? 'partial' : 'success',
    syncInterval: 0,
    config: {
      filename,
      rowCount: `${rows.length}`,
      ...(dropped > 0 && { droppedCount: `${dropped}` }),
      ...(dirPath && { dirPath }),
    },
    createdAt: now,
  };
}
