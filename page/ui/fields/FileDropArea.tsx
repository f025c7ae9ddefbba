import { FileDown } from 'lucide-react';
import { useState, type ClipboardEvent, type DragEvent, type ReactNode } from 'react';

interface FileDropAreaProps {
  onFiles: (files: File[]) => void;
  /** What letting go does. */
  text: string;
  children: ReactNode;
}

/** A copied table or paragraph comes with a picture of itself: then the text is meant. */
function pastedFiles({ clipboardData }: ClipboardEvent): File[] {
  const files = [...clipboardData.files];
  const text = clipboardData.getData('text/plain');
  return !text || files.some(({ name }) => text.includes(name)) ? files : [];
}

/** A part of the window that takes files dropped or pasted anywhere in it. */
export function FileDropArea({ onFiles, text, children }: FileDropAreaProps) {
  const [over, setOver] = useState(false);
  const drag = (event: DragEvent) => {
    // A dragged word belongs to the text field.
    if (!event.dataTransfer.types.includes('Files')) return;
    event.preventDefault();
    const inside =
      event.relatedTarget instanceof Node && event.currentTarget.contains(event.relatedTarget);
    setOver(event.type === 'dragover' || (event.type === 'dragleave' && inside));
    if (event.type === 'drop') onFiles([...event.dataTransfer.files]);
  };
  return (
    <div
      className="relative flex min-h-0 flex-1 flex-col"
      onDragOver={drag}
      onDragLeave={drag}
      onDrop={drag}
      onPaste={(event) => {
        const files = pastedFiles(event);
        if (files.length === 0) return;
        event.preventDefault();
        onFiles(files);
      }}
    >
      {children}
      {over && (
        <div
          role="status"
          className="pointer-events-none absolute inset-2 z-20 grid place-items-center rounded-panel border-2 border-dashed border-accent bg-window/80"
        >
          <span className="flex items-center gap-2 rounded-panel bg-raised px-4 py-3">
            <FileDown aria-hidden className="text-accent" />
            {text}
          </span>
        </div>
      )}
    </div>
  );
}
