import { Check, Copy } from 'lucide-react';
import { useEffect, useState } from 'react';
import { copyDrawn } from '../copying/copy-drawn.ts';
import { copyText } from './copy-text.ts';
import { addToast } from '../overlays/toasts/toasts.ts';
import { Button } from './Button.tsx';
import { IconButton } from './IconButton.tsx';

interface CopyButtonProps {
  text: string;
  label?: string;
  /** The text is Markdown: letters get it as it is drawn. */
  markdown?: boolean;
  /** Only the sign; the label becomes its tooltip. */
  bare?: boolean;
}

/** Puts a text on the clipboard and says so for two seconds. */
export function CopyButton({
  text,
  label = '复制',
  markdown = false,
  bare = false,
}: CopyButtonProps) {
  const [copied, setCopied] = useState(false);
  useEffect(() => {
    if (!copied) return undefined;
    const timer = setTimeout(() => setCopied(false), 2000);
    return () => clearTimeout(timer);
  }, [copied]);

  const copy = () =>
    void (markdown ? copyDrawn : copyText)(text).then((done) =>
      done ? setCopied(true) : addToast('复制失败，请重试', 'error'),
    );

  const icon = copied ? Check : Copy;
  const shown = copied ? '已复制' : label;
  return bare ? (
    <IconButton size="small" icon={icon} label={shown} onClick={copy} />
  ) : (
    <Button size="small" look="quiet" icon={icon} onClick={copy}>
      {shown}
    </Button>
  );
}
