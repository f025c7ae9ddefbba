/*
 * Lists the files picked for the next question, each with a thumbnail where one can be drawn and a
 * button to remove it. The list belongs to the caller: removing and clearing both hand a new one
 * to `onAttach`, and nothing is changed in place.
 */
import { useEffect, useState } from 'react';
import { Button } from '#page/ui/actions/Button.tsx';
import { FileChip } from '#page/ui/data/FileChip.tsx';
import type { ChatAttachment } from '../../stores/records.ts';
import { isImage, thumbnailOf } from './attachments.ts';

interface AttachmentRowProps {
  files: ChatAttachment[];
  /**
   * Takes the whole list that remains. Removal compares the entries themselves, not their names,
   * so of two entries for the same file one can stay.
   */
  onAttach: (files: ChatAttachment[]) => void;
}

/** Undefined for what the browser can't draw, and until it has been drawn. */
function useThumbnail({ file, type }: ChatAttachment): string | undefined {
  // The picture is stored with its file because the chips are keyed by position. When the first of
  // two files is removed, its chip goes on with the second file, and the old picture must not show
  // there.
  const [drawn, setDrawn] = useState<{ of: File; picture: string | undefined }>();
  useEffect(() => {
    if (isImage({ type }))
      void thumbnailOf(file).then((picture) => setDrawn({ of: file, picture }));
  }, [file, type]);
  return drawn?.of === file ? drawn.picture : undefined;
}

interface AttachedFileProps {
  file: ChatAttachment;
  name: string;
  onRemove: () => void;
}

function AttachedFile({ file, name, onRemove }: AttachedFileProps) {
  return (
    <FileChip
      name={name}
      picture={useThumbnail(file)}
      isImage={isImage(file)}
      onRemove={onRemove}
    />
  );
}

/** The files that will go with the question. */
export function AttachmentRow({ files, onAttach }: AttachmentRowProps) {
  if (files.length === 0) return null;
  return (
    <div className="flex flex-wrap items-center gap-1.5 px-1 pb-1.5">
      {files.map((file, index) => (
        <AttachedFile
          // The same file may be there twice.
          key={index}
          file={file}
          name={file.name || `文件 ${index + 1}`}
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
