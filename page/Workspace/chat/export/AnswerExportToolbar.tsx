/*
 * Offers five ways to take an answer out of the chat and reports what goes wrong with them. Each
 * button starts its work through `orSay`, which turns a failure into a toast, so the click
 * handlers can drop the promise. Printing and slides take longer and have a flag each, which marks
 * their button as busy until the work has settled.
 */
import { Copy, FileDown, Presentation, Printer, Share2 } from 'lucide-react';
import { useState } from 'react';
import { IconButton } from '#page/ui/actions/IconButton.tsx';
import { copyDrawn } from '#page/ui/copying/copy-drawn.ts';
import { usePassing } from '#page/ui/states/use-passing.ts';
import { addToast } from '#page/ui/overlays/toasts/toasts.ts';
import { isAbortError } from '#page/service/errors.ts';
import type { AnswerSource } from '../stores/records.ts';
import { UNTITLED } from './printable.ts';
import { saveAsMarkdown, saveAsPdf, saveAsSlides } from './save-answer.ts';

/**
 * Counted in UTF-16 units, as `slice` does; a longer answer is shared without its end.
 */
const SHARED_AT_MOST = 120_000;

/** Whatever keeps an answer from being taken along is said; only the user's own "no" is not. */
async function orSay(work: Promise<void>, failure: string): Promise<void> {
  try {
    await work;
  } catch (error) {
    // The browser's share sheet rejects with an AbortError when the user closes it.
    if (isAbortError(error)) return;
    // What was thrown may be no Error or have no message; then the toast shows `failure` alone,
    // without a colon.
    const reason = error instanceof Error && error.message;
    addToast(reason ? `${failure}：${reason}` : failure, 'error');
  }
}

interface AnswerExportToolbarProps {
  /** Markdown */
  content: string;
  /**
   * Names the saved files and heads the printed page; without it the files are called `UNTITLED`
   * and the page has no heading.
   */
  title?: string;
  /** Printed below the answer. */
  sources?: AnswerSource[] | undefined;
}

/** Takes an answer along: as a text, a file, a print or slides. */
export function AnswerExportToolbar({
  content,
  title = UNTITLED,
  sources,
}: AnswerExportToolbarProps) {
  const [copied, setCopied] = usePassing<boolean>(2000);
  const [rendering, setRendering] = useState(false);
  const [printing, setPrinting] = useState(false);

  const copy = async () => {
    // A copy that didn't succeed is made a rejection, so that `orSay` reports it and the button
    // doesn't claim success.
    if (!(await copyDrawn(content))) throw new Error('');
    setCopied(true);
  };
  const render = async () => {
    setRendering(true);
    // `orSay` takes up the rejection, so the next line runs after a failure too and the button
    // doesn't stay busy.
    await orSay(saveAsSlides(title, content), '生成 PPT 失败');
    setRendering(false);
  };
  const print = async () => {
    setPrinting(true);
    await orSay(saveAsPdf(title, content, sources), '导出 PDF 失败');
    setPrinting(false);
  };
  // Not every browser has the Web Share API; without it the button stays in place but is disabled,
  // and its tip says why.
  const canShare = 'share' in navigator;
  return (
    <div role="toolbar" aria-label="导出与打印" className="relative flex items-center">
      <IconButton
        size="small"
        icon={Copy}
        label="复制"
        tip={copied ? '已复制' : '复制 Markdown'}
        onClick={() => void orSay(copy(), '复制失败')}
      />
      <IconButton
        size="small"
        icon={FileDown}
        label="导出 Markdown"
        tip="导出 .md"
        onClick={() => void orSay(saveAsMarkdown(title, content), '导出 Markdown 失败')}
      />
      <IconButton
        size="small"
        icon={Printer}
        label="打印或 PDF"
        tip={printing ? '生成中…' : '打印 / 导出 PDF'}
        busy={printing}
        onClick={() => void print()}
      />
      <IconButton
        size="small"
        icon={Presentation}
        label="渲染为 PPT"
        tip={rendering ? '生成中…' : '渲染为 PPT'}
        busy={rendering}
        onClick={() => void render()}
      />
      <IconButton
        size="small"
        icon={Share2}
        label="分享"
        tip={canShare ? '系统分享' : '分享（浏览器不支持）'}
        disabled={!canShare}
        onClick={() =>
          void orSay(navigator.share({ title, text: content.slice(0, SHARED_AT_MOST) }), '分享失败')
        }
      />
      {copied && (
        // Takes no room: the buttons stay under the pointer.
        <span
          role="status"
          className="absolute right-full mr-1 text-caption whitespace-nowrap text-muted"
        >
          已复制
        </span>
      )}
    </div>
  );
}
