import { useState } from 'react';
import { dataAddress } from '#page/files/data-address.ts';
import { failureText } from '#page/service/errors.ts';
import { useMutation } from '#page/service/queries/query.ts';
import { addToast } from '#page/ui/overlays/toasts/toasts.ts';
import {
  downloadDesignFile,
  generateDesignDocument,
  type DesignFormat,
  type DesignGenerateRequest,
} from '../../shared/design-engine.ts';

/** These are shown; the other formats are saved at once. */
const PICTURE_TYPES: Partial<Record<DesignFormat, string>> = {
  png: 'image/png',
  svg: 'image/svg+xml',
};

interface DesignFile {
  file: Blob;
  format: DesignFormat;
  /** What it was made of. */
  markdown: string;
}

/** A report says its title in its front matter, or in its first heading. */
function titleOf(markdown: string): string | undefined {
  const [, named] = /^---\r?\n(?:(?!---).*\n)*?title\s*[:：]\s*(.*)/.exec(markdown) ?? [];
  const [, heading] = /^#{1,3}\s+(.+)$/m.exec(markdown) ?? [];
  const title = (named?.replace(/^(["'])(.*)\1\s*$/, '$2') || heading)?.replaceAll(/[*`]/g, '');
  return title?.trim() || undefined;
}

async function save({ file, format, markdown }: DesignFile): Promise<void> {
  const name = await downloadDesignFile(file, format, titleOf(markdown));
  addToast(`「${name}」已保存到下载文件夹`, 'success');
}

/** Generates documents, and holds the last picture and the last file. A failure leaves both as they were. */
export function useDesignFiles(onSaved: (markdown: string) => void) {
  const [preview, setPreview] = useState<string>();
  const [lastFile, setLastFile] = useState<DesignFile>();
  const saving = useMutation({
    mutationFn: save,
    onSuccess: (_saved, { markdown }) => onSaved(markdown),
  });
  const generation = useMutation({
    showsError: true,
    mutationFn: async ({
      signal,
      ...request
    }: DesignGenerateRequest & { signal?: AbortSignal }) => {
      const { format, markdown } = request;
      const file = await generateDesignDocument(request, signal);
      const type = PICTURE_TYPES[format];
      if (type) setPreview(await dataAddress(new Blob([file], { type })));
      else saving.mutate({ file, format, markdown });
      setLastFile({ file, format, markdown });
    },
  });
  return {
    preview,
    busy: generation.isPending,
    error: generation.error && failureText(generation.error, '生成失败'),
    generate: generation.mutate,
    download: lastFile && (() => saving.mutate(lastFile)),
  };
}
