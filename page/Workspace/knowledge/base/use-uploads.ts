import { useEffect, useRef, useState } from 'react';
import { useAuthStore } from '#page/service/sign-in/auth-store.ts';
import { failureText } from '#page/service/errors.ts';
import { addToast } from '#page/ui/overlays/toasts/toasts.ts';
import { makeLocalId } from '#page/service/local-id.ts';
import { uploadKnowledgeFile } from './api.ts';

export interface KnowledgeUploadItem {
  id: string;
  file: File;
  status: 'uploading' | 'done' | 'error';
  error?: string;
}

/** Files go one at a time, whichever pick or drop brought them, and go on when the tab is left. */
let queue = Promise.resolve();

const signedIn = () => useAuthStore.getState().user?.email;

/** The files handed to the panel, newest first, and how each is getting on. */
export function useUploads(agentId: string) {
  const [items, setItems] = useState<KnowledgeUploadItem[]>([]);
  const shown = useRef(false);
  useEffect(() => {
    shown.current = true;
    return () => void (shown.current = false);
  }, []);

  async function send(baseId: string, { id, file }: KnowledgeUploadItem): Promise<void> {
    const end = (outcome: Partial<KnowledgeUploadItem>) =>
      setItems((all) => all.map((item) => (item.id === id ? { ...item, ...outcome } : item)));
    try {
      await uploadKnowledgeFile(agentId, baseId, file);
      end({ status: 'done' });
    } catch (failure) {
      const error = failureText(failure, '上传失败');
      end({ status: 'error', error });
      if (!shown.current) addToast(`“${file.name}”上传失败：${error}`, 'error');
    }
  }

  function uploadKnowledgeFiles(baseId: string, files: File[]): void {
    const owner = signedIn();
    const added = files.map((file): KnowledgeUploadItem => ({
      id: makeLocalId('upload_'),
      file,
      status: 'uploading',
    }));
    setItems((older) => [...added, ...older]);
    // What still waits at a sign-out must not end up in the next user's account.
    for (const item of added)
      queue = queue.then(() => (signedIn() === owner ? send(baseId, item) : undefined));
  }

  const remove = (id: string) => setItems((all) => all.filter((item) => item.id !== id));
  return { items, uploadKnowledgeFiles, remove };
}
