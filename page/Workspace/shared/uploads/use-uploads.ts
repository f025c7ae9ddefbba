import type { QueryKey } from '@tanstack/react-query';
import { useEffect } from 'react';
import { currentUser } from '#page/session/fresh-start.ts';
import { useKept } from '#page/session/kept.ts';
import { failureText, isUncertain } from '#page/service/errors.ts';
import { makeLocalId } from '#page/service/local-id.ts';
import { reload } from '#page/service/queries/query.ts';
import { addToast } from '#page/ui/overlays/toasts/toasts.ts';

export interface Upload {
  id: string;
  file: File;
  /** Where it goes, as the user chose it then. */
  to?: string | undefined;
  status: 'uploading' | 'done' | 'error';
  error?: string | undefined;
  send: (file: File) => Promise<void>;
}

/** Files go one at a time, whichever panel they came from, and go on when it is left. */
let queue = Promise.resolve();

/** The lists in view: they tell of a failure themselves. */
const shown = new Set<string>();

/**
 * The files handed to a panel, newest first, and how each is getting on: also when the user comes back. Under the key
 * stands the list that they go into.
 */
export function useUploads(name: string, listKey: QueryKey) {
  const [items, setItems] = useKept<Upload[]>(`${name}/uploads`, []);
  useEffect(() => {
    shown.add(name);
    return () => void shown.delete(name);
  }, [name]);

  const change = (id: string, changes: Partial<Upload>) =>
    setItems((all) => all.map((item) => (item.id === id ? { ...item, ...changes } : item)));

  async function send({ id, file, send: sendFile }: Upload, owner: unknown): Promise<boolean> {
    try {
      // What still waits at a sign-out must not end up in the next user's account.
      if (currentUser() !== owner) throw new Error('已退出登录');
      await sendFile(file);
      change(id, { status: 'done' });
      return true;
    } catch (failure) {
      // It may have arrived all the same: that is seen before anyone sends it again.
      if (isUncertain(failure)) await reload(listKey);
      const error = failureText(failure, '上传失败');
      change(id, { status: 'error', error });
      if (!shown.has(name) && currentUser() === owner)
        addToast(`「${file.name}」上传失败：${error}`, 'error');
      return false;
    }
  }

  /** Answers, once all have had their turn, how many have arrived. */
  async function enqueue(waiting: Upload[]): Promise<number> {
    const owner = currentUser();
    let arrived = 0;
    for (const item of waiting)
      queue = queue.then(async () => {
        if (await send(item, owner)) arrived += 1;
      });
    await queue;
    return arrived;
  }

  function upload(files: File[], sendFile: Upload['send'], to?: string): Promise<number> {
    const added = files.map((file): Upload => ({
      id: makeLocalId('upload_'),
      file,
      to,
      status: 'uploading',
      send: sendFile,
    }));
    setItems((older) => [...added, ...older]);
    return enqueue(added);
  }

  function retry(item: Upload): Promise<number> {
    change(item.id, { status: 'uploading', error: undefined });
    return enqueue([item]);
  }

  const remove = (id: string) => setItems((all) => all.filter((item) => item.id !== id));
  return { items, upload, retry, remove };
}
