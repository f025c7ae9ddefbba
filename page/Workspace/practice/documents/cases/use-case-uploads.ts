/*
 * Ties the shared upload list to legal cases: choosing files, sending them to a case, and
 * afterwards announcing and reloading. First uploads and retries both end in `finish`.
 */
import { reload } from '#page/service/queries/query.ts';
import { chooseFiles } from '#page/ui/fields/choose-files.ts';
import { addToast } from '#page/ui/overlays/toasts/toasts.ts';
import { useUploads, type Upload } from '../../../shared/uploads/use-uploads.ts';
import { ATTACHMENTS_KEY, uploadCaseFile, type LegalCase } from './api.ts';

/** The files on their way to a case, and those that did not arrive. The others are in its list. */
export function useCaseUploads() {
  const { items, upload, retry, remove } = useUploads('cases', ATTACHMENTS_KEY);

  // Receives the number of files that arrived. With three sent and two failed it announces 1; with
  // 0 it neither announces nor reloads.
  async function finish(uploading: Promise<number>): Promise<void> {
    const arrived = await uploading;
    if (arrived === 0) return;
    addToast(`已上传 ${arrived} 个文件`, 'success');
    await reload(ATTACHMENTS_KEY);
  }

  async function start({ id, title }: LegalCase): Promise<void> {
    const files = await chooseFiles({ multiple: true });
    // A dismissed dialog that gives no files ends here.
    if (files.length > 0) await finish(upload(files, (file) => uploadCaseFile(id, file), title));
  }

  return {
    start,
    open: items.filter(({ status }) => status !== 'done'),
    busy: items.some(({ status }) => status === 'uploading'),
    retry: (item: Upload) => finish(retry(item)),
    remove,
  };
}
