import { useMutation } from '#page/service/queries/query.ts';
import { chooseFiles } from '#page/ui/fields/choose-files.ts';
import { addToast } from '#page/ui/overlays/toasts/toasts.ts';
import { ATTACHMENTS_KEY, uploadCaseFiles, type LegalCase } from './api.ts';

/** Asks for files and adds them to a case. */
export function useUpload() {
  const upload = useMutation({
    mutationFn: ({ to, files }: { to: LegalCase; files: File[] }) => uploadCaseFiles(to.id, files),
    // A toast reaches also the user who has gone on to another tab.
    onSuccess: (failed, { files }) => {
      if (failed.length === 0) addToast(`已上传 ${files.length} 个文件`, 'success');
      else addToast(`上传失败：${failed.map(({ name }) => name).join('、')}`, 'error');
    },
    reloads: [ATTACHMENTS_KEY],
  });

  async function start(to: LegalCase) {
    const files = await chooseFiles({ multiple: true });
    if (files.length > 0) upload.mutate({ to, files });
  }

  return {
    start,
    busy: upload.isPending,
    failed: upload.data ?? [],
    caseTitle: upload.variables?.to.title,
    dismiss: upload.reset,
  };
}
