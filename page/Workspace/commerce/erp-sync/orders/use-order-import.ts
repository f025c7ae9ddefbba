import { useEffect, useMemo, useRef, useState } from 'react';
import { useKept } from '#page/session/kept.ts';
import { decodeText } from '#page/files/csv.ts';
import { chooseFiles } from '#page/ui/fields/choose-files.ts';
import { addToast } from '#page/ui/overlays/toasts/toasts.ts';
import {
  loadErpConnections,
  newConnection,
  saveErpConnections,
  type ErpConnection,
} from '../sources/connections.ts';
import { countRepeated } from './aggregate.ts';
import { parseOrderCsv, type ErpOrderRow } from './parse.ts';
import {
  pickWatchDirectory,
  stopErpDirectoryWatch,
  watchErpDirectory,
  type WatchedFile,
  WORKBOOK,
} from './watch.ts';

const POLL_MS = 30_000;

/** What one file gave. */
export interface Batch {
  /** With its folder, where it was watched. */
  file: string;
  rows: ErpOrderRow[];
  /** How many of its orders were cancelled or closed. */
  closed: number;
  /** The data source that goes with it. */
  source?: string;
  /** What the user has to know about it. */
  warning?: string | undefined;
}

function batchOf(file: string, read: WatchedFile): Batch {
  const name = `「${read.fileName}」`;
  if ('problem' in read)
    return { file, rows: [], closed: 0, warning: `${name}未导入：${read.problem}` };
  const { rows, dropped, closed, unread } = read;
  if (rows.length === 0) {
    const allClosed = closed > 0 && dropped === 0;
    const hint = allClosed ? '' : '，请确认表头含有「品牌」「日期」「金额」列';
    return { file, rows, closed, warning: `${name}没有可导入的订单${hint}` };
  }
  const remarks = [
    dropped > 0 && `另有 ${dropped} 行的金额和退款均不大于 0，已跳过`,
    unread.length > 0 &&
      `${unread.length} 处金额无法识别，未计入：${unread.slice(0, 3).join('、')}${unread.length > 3 ? ' 等' : ''}`,
  ].filter(Boolean);
  if (remarks.length === 0) return { file, rows, closed };
  return { file, rows, closed, warning: `${name}已导入 ${rows.length} 条；${remarks.join('；')}` };
}

/** Of .xlsx and .xls; some shops give their texts such a name too. */
const WORKBOOK_STARTS = [0x504b0304, 0xd0cf11e0];

async function readPicked(file: File): Promise<WatchedFile> {
  const fileName = file.name;
  const bytes = await file.arrayBuffer().catch(() => undefined);
  if (!bytes) return { fileName, problem: '文件无法读取' };
  if (bytes.byteLength > 4 && WORKBOOK_STARTS.includes(new DataView(bytes).getUint32(0)))
    return { fileName, problem: WORKBOOK };
  try {
    return { fileName, ...parseOrderCsv(decodeText(new Uint8Array(bytes))) };
  } catch (error) {
    return { fileName, problem: (error as Error).message };
  }
}

/** The imported orders, the folder watch, which ends with the panel, and the stored list of imports. */
export function useOrderImport() {
  const [batches, setBatches] = useKept<Batch[]>('erp/orders', []);
  const [connections, setConnections] = useState(loadErpConnections);
  const [watchedDir, setWatchedDir] = useState<string>();
  const open = useRef(false);
  useEffect(() => {
    open.current = true;
    return () => {
      open.current = false;
      stopErpDirectoryWatch();
    };
  }, []);

  function changeConnections(change: (list: ErpConnection[]) => ErpConnection[]): boolean {
    const list = change(loadErpConnections());
    const saved = saveErpConnections(list);
    if (saved) setConnections(list);
    return saved;
  }

  /** Its orders go with it. */
  function removeConnection(id: string) {
    if (changeConnections((list) => list.filter((one) => one.id !== id)))
      setBatches((before) => before.filter(({ source }) => source !== id));
  }

  /** A picked file takes the place of everything imported before. */
  async function importPickedFile() {
    const [file] = await chooseFiles({ accept: '.csv' });
    if (!file) return;
    const read = await readPicked(file);
    const orders = 'problem' in read ? { rows: [], dropped: 0 } : read;
    const connection = newConnection(file.name, orders);
    setBatches([{ ...batchOf(file.name, read), source: connection.id }]);
    if (batches.some((batch) => batch.file !== file.name && batch.rows.length > 0))
      addToast(
        `「${file.name}」取代了先前导入的订单；要合并多个文件，请先点「监听目录」，再把它们放入该目录`,
      );
    // Imported again, a file is the source that it was.
    changeConnections((list) => [
      ...list.filter(({ config }) => config.filename !== file.name),
      connection,
    ]);
  }

  /** Watched files add up, but one that is reported again takes the place of its earlier self. */
  function importWatchedFile(dirPath: string, read: WatchedFile) {
    const batch = batchOf(`${dirPath}/${read.fileName}`, read);
    const added =
      'rows' in read && read.rows.length > 0 ? [newConnection(read.fileName, read, dirPath)] : [];
    setBatches((before) => [
      ...before.filter(({ file }) => file !== batch.file),
      { ...batch, ...(added[0] && { source: added[0].id }) },
    ]);
    changeConnections((list) => [
      ...list.filter(
        ({ config }) => config.dirPath !== dirPath || config.filename !== read.fileName,
      ),
      ...added,
    ]);
  }

  async function startWatch() {
    const dirPath = await pickWatchDirectory();
    if (!dirPath || !open.current) return;
    const watching = await watchErpDirectory({ dirPath, pollInterval: POLL_MS }, (read) =>
      importWatchedFile(dirPath, read),
    );
    setWatchedDir(watching ? dirPath : undefined);
    if (!watching && open.current) addToast('无法监听该目录，请换一个目录或手动导入', 'error');
  }

  function stopWatch() {
    stopErpDirectoryWatch();
    setWatchedDir(undefined);
  }

  const rows = useMemo(() => batches.flatMap((batch) => batch.rows), [batches]);
  return {
    batches,
    rows,
    repeated: useMemo(() => countRepeated(rows), [rows]),
    closed: batches.reduce((sum, { closed }) => sum + closed, 0),
    warnings: batches.filter(({ warning }) => warning),
    connections,
    removeConnection,
    importPickedFile,
    watchedDir,
    startWatch,
    stopWatch,
  };
}
