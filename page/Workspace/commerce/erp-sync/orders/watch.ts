import { parseOrderCsv, type ParsedOrders } from './parse.ts';

interface WatchRequest {
  dirPath: string;
  fileTypes?: string[];
  /** In milliseconds. */
  pollInterval: number;
}

/** What came of one file: its orders, or why it gave none. */
export type WatchedFile = { fileName: string } & (ParsedOrders | { problem: string });

export const WORKBOOK = 'Excel 文件请先另存为 CSV';

let stopWatch: (() => void) | undefined;

export const pickWatchDirectory = async (): Promise<string | null> =>
  (await globalThis.zideverBridge?.scheduler.selectWatchDir().catch(() => null)) ?? null;

export function stopErpDirectoryWatch(): void {
  stopWatch?.();
  stopWatch = undefined;
}

async function readOrders(filePath: string): Promise<WatchedFile> {
  const fileName = filePath.split(/[/\\]/).at(-1) ?? filePath;
  if (!/\.csv$/i.test(fileName)) return { fileName, problem: WORKBOOK };
  const read = await globalThis.zideverBridge?.localReader
    .read({ filePath })
    .catch(() => undefined);
  if (!read?.success) return { fileName, problem: read?.error || '文件无法读取' };
  // The sums of half a file would look like a difference, and might be written to the ledger.
  if (read.truncated) return { fileName, problem: '文件过大，请用「导入 CSV」手动导入' };
  try {
    return { fileName, ...parseOrderCsv(read.text ?? '') };
  } catch (error) {
    return { fileName, problem: (error as Error).message };
  }
}

/** One folder at a time. Answers whether it is being watched. */
export async function watchErpDirectory(
  { dirPath, fileTypes = ['csv', 'xlsx'], pollInterval }: WatchRequest,
  onFile: (file: WatchedFile) => void,
): Promise<boolean> {
  stopErpDirectoryWatch();
  const reader = globalThis.zideverBridge?.localReader;
  if (!reader) {
    console.warn('[ERP Watch] localReader.watchDir 不可用，降级为手动导入');
    return false;
  }

  let queue = Promise.resolve();
  const stopListening = reader.onNewFiles((event) => {
    // Other features watch folders too.
    if (event.dirPath !== dirPath) return;
    // A spreadsheet program keeps a "~$" file beside each one that it has open.
    for (const path of event.files.filter((file) => !/[/\\]~\$[^/\\]*$/.test(file))) {
      queue = queue.then(async () => {
        const file = await readOrders(path);
        if (stopWatch === stop) onFile(file);
      });
    }
  });
  const stop = () => {
    stopListening();
    reader.unwatchDir(dirPath).catch((error: unknown) => console.warn('[ERP Watch]', error));
  };
  // Held before the answer comes, so that a stop in the meantime finds it.
  stopWatch = stop;

  const intervalSeconds = pollInterval / 1000;
  const status = await reader
    .watchDir({ dirPath, fileTypes, intervalSeconds })
    .catch(() => undefined);
  if (!status?.watching && stopWatch === stop) stopErpDirectoryWatch();
  return stopWatch === stop;
}
