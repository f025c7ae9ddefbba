import { copyText } from '../actions/copy-text.ts';

/** Puts a Markdown text on the clipboard, and beside it what a letter takes: the text as it is drawn. */
export async function copyDrawn(text: string): Promise<boolean> {
  const html = async (): Promise<Blob> => {
    const { drawApart } = await import('../markdown/draw-apart.tsx');
    const { innerHTML } = await drawApart(text);
    return new Blob([`<meta charset="utf-8">${innerHTML}`], { type: 'text/html' });
  };
  try {
    const plain = new Blob([text], { type: 'text/plain' });
    // The drawing is handed over as a promise: the press that allows it would else be over.
    await navigator.clipboard.write([
      new ClipboardItem({ 'text/plain': plain, 'text/html': html() }),
    ]);
    return true;
  } catch {
    return copyText(text);
  }
}
