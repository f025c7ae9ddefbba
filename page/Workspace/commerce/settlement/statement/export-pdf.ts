import { escapeHtml } from '#page/files/pdf.ts';
import { saveBase64As } from '#page/files/save-as.ts';
import { addToast } from '#page/ui/overlays/toasts/toasts.ts';
import sheetStyle from './sheet.css?raw';

/** `sheet` is markup that the browser wrote out, in which every text is escaped. The page may load nothing. */
const documentOf = (title: string, sheet: string) => `<!doctype html>
<html lang="zh-CN"><head><meta charset="utf-8">
<meta http-equiv="Content-Security-Policy" content="default-src 'none'; style-src 'unsafe-inline'">
<title>${escapeHtml(title)}</title><style>${sheetStyle}</style></head><body>${sheet}</body></html>`;

/** Where no PDF can be made, the print dialog opens, which can save one too. */
export async function exportStatementPdf(sheet: Element, title: string): Promise<void> {
  const printed = await globalThis.zideverBridge
    ?.printToPDF(documentOf(title, sheet.innerHTML))
    .catch(() => undefined);
  if (!printed?.success) {
    window.print();
    return;
  }
  try {
    const path = await saveBase64As(printed.data, {
      title: '导出 PDF',
      fileName: `${title}.pdf`,
      filter: { name: 'PDF 文档', extensions: ['pdf'] },
    });
    if (path) addToast(`PDF 已保存: ${path}`, 'success');
  } catch (error) {
    addToast(`PDF 保存失败：${(error as Error).message}`, 'error');
  }
}
