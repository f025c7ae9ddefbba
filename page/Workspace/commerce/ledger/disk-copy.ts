import '#bridge/page-global.ts';
import { currentAccount } from '#page/service/sign-in/account.ts';
import { addToast } from '#page/ui/overlays/toasts/toasts.ts';

// Local storage is written when the browser sees fit. The back end keeps a copy in a file, written at once.

const RETRY_MS = 10_000;

let keepOld = false;

/** Undefined where there is none. One that can't be read is put aside by the next write. */
export async function readDiskCopy<Value>(
  parse: (value: unknown) => Value,
): Promise<Value | undefined> {
  keepOld = false;
  try {
    const text = await globalThis.zideverBridge?.ledger.read(currentAccount());
    return text ? parse(JSON.parse(text)) : undefined;
  } catch (error) {
    console.error('[BrandLedger]', error);
    keepOld = true;
    addToast('品牌台账的磁盘副本无法读取，已原样保留', 'error');
    return undefined;
  }
}

let newest: { text: string; account?: string | undefined } = { text: '' };
let writing = false;

async function writeNewest(): Promise<void> {
  let told = false;
  for (let written: typeof newest | undefined; written !== newest;) {
    const next = newest;
    try {
      await globalThis.zideverBridge?.ledger.write(next.text, keepOld, next.account);
      written = next;
      keepOld = false;
    } catch {
      if (!told) addToast('品牌台账未能写入磁盘，请检查磁盘空间；程序会继续重试', 'error');
      told = true;
      await new Promise((resolve) => setTimeout(resolve, RETRY_MS));
    }
  }
}

/** One write after the other, until the newest text is on the disk. */
export async function writeDiskCopy(text: string): Promise<void> {
  newest = { text, account: currentAccount() };
  if (writing) return;
  writing = true;
  await writeNewest();
  writing = false;
}
