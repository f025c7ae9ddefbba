import { Button } from '#page/ui/actions/Button.tsx';
import { FileChip } from '#page/ui/data/FileChip.tsx';
import type { ChatAttachment } from '../../stores/records.ts';
import { isImage } from './attachments.ts';

interface AttachmentRowProps {
  files: ChatAttachment[];
  onAttach: (files: ChatAttachment[]) => void;
}

/** The files that will go with the question. */
export function AttachmentRow({ files, onAttach }: AttachmentRowProps) {
  if (files.length === 0) return null;
  return (
    <div className="flex flex-wrap items-center gap-1.5 px-1 pb-1.5">
      {files.map((file, index) => (
        <FileChip
          // The same file may be there twice.
          key={index}
          name={file.name || `文件 ${index + 1}`}
          picture={file.preview}
          isImage={isImage(file)}
          onRemove={() => onAttach(files.filter((one) => one !== file))}
        />
      ))}
      {files.length > 1 && (
        <Button size="small" look="quiet" onClick={() => onAttach([])}>
          清除
        </Button>
      )}
      <span className="text-caption text-faint">最大 20MB/文件</span>
    </div>
  );
}
