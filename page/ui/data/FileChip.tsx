import { File, Image, X } from 'lucide-react';
import { IconButton } from '../actions/IconButton.tsx';

interface FileChipProps {
  name: string;
  /** Shown instead of an icon. */
  picture?: string | undefined;
  isImage?: boolean;
  onRemove: () => void;
}

/** So much of a name's end is always seen: versions and formats of one document differ there. */
const END = 10;

/** A file that has been picked. */
export function FileChip({ name, picture, isImage = false, onRemove }: FileChipProps) {
  const Icon = isImage ? Image : File;
  const letters = Array.from(name);
  return (
    <span className="inline-flex h-8 max-w-56 items-center gap-1.5 rounded-control border border-line bg-field pl-1.5">
      {picture ? (
        <img src={picture} alt="" className="size-5 rounded-small object-cover" />
      ) : (
        <Icon aria-hidden className="text-muted" />
      )}
      <span className="flex min-w-0 whitespace-pre" title={name}>
        <span className="truncate">{letters.slice(0, -END)}</span>
        <span>{letters.slice(-END)}</span>
      </span>
      <IconButton size="small" icon={X} label={`移除 ${name}`} onClick={onRemove} />
    </span>
  );
}
