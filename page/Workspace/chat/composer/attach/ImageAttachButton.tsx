/*
 * Takes an image from the file picker or from a paste on the window; both ways lead through
 * `take`. That reads the file as base64, draws a small preview and then gives the data to
 * `onImage`. The preview is kept here, while the image itself is the caller's.
 */
import { ImagePlus, X } from 'lucide-react';
import { useEffect, useRef, useState } from 'react';
import { IconButton } from '#page/ui/actions/IconButton.tsx';
import { chooseFiles } from '#page/ui/fields/choose-files.ts';
import { IMAGE_ACCEPT_TYPES, isImage, readImageAsBase64, thumbnailOf } from './attachments.ts';

interface ImageAttachButtonProps {
  onImage: (b64: string, name: string) => void;
}

/**
 * Looks at the ancestors too, since the target of a paste may be an element deep inside editable
 * content.
 */
const takesText = (target: EventTarget | null): boolean =>
  target instanceof Element && target.closest('input, textarea, [contenteditable]') !== null;

/** Takes one picture, from a file or pasted anywhere outside of a text field. */
export function ImageAttachButton({ onImage }: ImageAttachButtonProps) {
  const [preview, setPreview] = useState<string>();
  const take = async (file: File | undefined) => {
    // The file is undefined when nothing was picked. The type is checked again, as a picker's
    // filter doesn't bind the user.
    if (!file || !isImage(file)) return;
    try {
      const { b64, name } = await readImageAsBase64(file);
      // An image the browser can't draw gives undefined here: no preview appears, but the data is
      // still handed over.
      setPreview(await thumbnailOf(file));
      onImage(b64, name);
    } catch {
      // What can't be read is not taken.
    }
  };
  // The paste listener is added once, so it reaches `take`, and through it the current `onImage`,
  // by this ref, renewed after each render.
  const latest = useRef(take);
  useEffect(() => {
    latest.current = take;
  });
  useEffect(() => {
    const paste = (event: ClipboardEvent) => {
      const image = [...(event.clipboardData?.files ?? [])].find(isImage);
      // A paste into a text field is left to that field, and one without an image keeps its usual
      // effect.
      if (!image || takesText(event.target)) return;
      event.preventDefault();
      void latest.current(image);
    };
    window.addEventListener('paste', paste);
    return () => window.removeEventListener('paste', paste);
  }, []);

  return (
    <span className="inline-flex items-center gap-1">
      <IconButton
        icon={ImagePlus}
        label="图片"
        tip="选择图片或粘贴截图（非输入框聚焦时 Ctrl+V）"
        onClick={() =>
          void chooseFiles({ accept: IMAGE_ACCEPT_TYPES }).then(([file]) => take(file))
        }
      />
      {preview && (
        <span className="group relative size-7">
          <img src={preview} alt="" className="size-full rounded-small object-cover" />
          <span className="absolute inset-0 opacity-0 group-focus-within:opacity-100 group-hover:opacity-100">
            <IconButton
              size="small"
              icon={X}
              label="清除预览"
              onClick={() => setPreview(undefined)}
            />
          </span>
        </span>
      )}
    </span>
  );
}
