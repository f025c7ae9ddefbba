import { saveBase64As, type SaveOptions } from './save-as.ts';

const entities: Record<string, string> = { '&': '&amp;', '<': '&lt;', '>': '&gt;', '"': '&quot;' };

/** For every value that goes into a page for printing. */
export const escapeHtml = (text: string): string =>
  text.replace(/[&<>"]/g, (sign) => entities[sign]!);

/** Without the desktop the browser prints, which also saves as PDF. */
function printInBrowser(html: string): void {
  const view = window.open(URL.createObjectURL(new Blob([html], { type: 'text/html' })));
  if (!view) throw new Error('浏览器阻止了新窗口');
  view.addEventListener('load', () => {
    view.print();
    view.close();
  });
}

/**
 * Prints a whole HTML page to a PDF where the user says. Answers with the path, or null when nothing was saved by us
 * (cancelled, or left to the browser's print dialog); throws when it fails.
 */
export async function savePdf(
  html: string,
  options: Pick<SaveOptions, 'fileName'> & Partial<SaveOptions>,
): Promise<string | null> {
  if (!globalThis.zideverBridge) {
    printInBrowser(html);
    return null;
  }
  const printed = await globalThis.zideverBridge.printToPDF(html);
  if (!printed.success) throw new Error(printed.error);
  const filter = { name: 'PDF 文档', extensions: ['pdf'] };
  return saveBase64As(printed.data, { title: '导出 PDF', filter, ...options });
}
