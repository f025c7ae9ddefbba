import { Upload } from 'lucide-react';
import { useState, type DragEvent } from 'react';
import { cx } from '../look/cx.ts';
import { chooseFiles } from './choose-files.ts';

interface FileDropProps {
  onFiles: (files: File[]) => void;
  text?: string;
  /** Which files are welcome. */
  note?: string;
  accept?: string;
  multiple?: boolean;
  disabled?: boolean;
}

/** A place to drop files on; a press opens the file dialog. */
export function FileDrop({
  onFiles,
  text = '点击或拖拽文件到此处上传',
  note,
  accept,
  multiple = false,
  disabled = false,
}: FileDropProps) {
  const [over, setOver] = useState(false);
  const take = (files: File[]) => {
    if (files.length > 0) onFiles(multiple ? files : files.slice(0, 1));
  };
  const drag = (event: DragEvent) => {
    event.preventDefault();
    setOver(event.type === 'dragover' && !disabled);
    if (event.type === 'drop' && !disabled) take([...event.dataTransfer.files]);
  };
  return (
    <button
      type="button"
      disabled={disabled}
      onClick={() => void chooseFiles({ accept, multiple }).then(take)}
      onDragOver={drag}
      onDragLeave={drag}
      onDrop={drag}
      className={cx(
        'flex w-full flex-col items-center rounded-panel border border-dashed px-4 py-6 transition disabled:opacity-45',
        over ? 'border-accent bg-selected' : 'border-edge hover:bg-hover',
      )}
    >
      <Upload aria-hidden className="mb-2 text-muted" />
      {text}
      {note && <span className="mt-1 text-caption text-muted">{note}</span>}
    </button>
  );
}
