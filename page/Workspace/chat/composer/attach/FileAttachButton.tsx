import { Paperclip } from 'lucide-react';
import { useEffect, useRef } from 'react';
import { IconButton } from '#page/ui/actions/IconButton.tsx';
import { chooseFiles } from '#page/ui/fields/choose-files.ts';
import { addToast } from '#page/ui/overlays/toasts/toasts.ts';
import type { ChatAttachment } from '../../stores/records.ts';
import { attachmentsFrom, DOCUMENT_ACCEPT_TYPES } from './attachments.ts';

interface FileAttachButtonProps {
  files: ChatAttachment[];
  /** Gets the whole new list. */
  onAttach: (files: ChatAttachment[]) => void;
  maxFiles?: number;
  maxSizeMB?: number;
}

export function FileAttachButton(props: FileAttachButtonProps) {
  const { files, onAttach, maxFiles = 10, maxSizeMB = 20 } = props;
  // The list may have changed by the time the files are picked.
  const latest = useRef(files);
  useEffect(() => {
    latest.current = files;
  }, [files]);
  const pick = async () => {
    const picked = await chooseFiles({ accept: DOCUMENT_ACCEPT_TYPES, multiple: true });
    const added = attachmentsFrom(picked, { maxFiles, maxSizeMB });
    const all = [...latest.current, ...added];
    if (added.length > 0) onAttach(all.slice(0, maxFiles));
    const left = picked.length - added.length + Math.max(0, all.length - maxFiles);
    if (left > 0) {
      addToast(`${left} 个文件未添加：最多 ${maxFiles} 个文件，每个不超过 ${maxSizeMB}MB`, 'error');
    }
  };
  return (
    <IconButton
      icon={Paperclip}
      label="附件"
      tip="上传文件（发票 PDF、图片等，最大 20MB）"
      onClick={() => void pick()}
    />
  );
}
