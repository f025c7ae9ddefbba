import { addToast } from '#page/ui/toasts.ts';
import {
  downloadDesignFile,
  downloadFile,
  encodeTextBase64,
  generateDesignDocument,
} from '../engine/design-engine.ts';

const NAME_AT_MOST = 80;

/** A title as the name of a file, on any system. */
export const toSafeFileName = (title: string): string =>
  (title || '导出').replace(/[/\\?%*:|"<>]/g, '-').slice(0, NAME_AT_MOST);

const entities: Record<string, string> = { '&': '&amp;', '<': '&lt;', '>': '&gt;', '"': '&quot;' };
const escaped = (text: string): string => text.replace(/[&<>"]/g, (sign) => entities[sign]!);

/** The bare text of an answer as a page for printing. */
export function buildPrintableHtml(title: string, text: string): string {
  const heading = escaped(title || '对话导出');
  return `<!DOCTYPE html>
<html lang="zh-CN">
<head>
<meta charset="utf-8">
<title>${heading}</title>
<style>
body { padding: 24px; background: #fff; color: #111; font: 14px/1.6 system-ui, sans-serif; }
h1 { margin: 0 0 16px; font-size: 1.25rem; }
pre { font: 12px/1.6 ui-monospace, monospace; white-space: pre-wrap; word-break: break-word; }
</style>
</head>
<body>
<h1>${heading}</h1>
<pre>${escaped(text)}</pre>
</body>
</html>`;
}

interface FileKind {
  title: string;
  /** Proposed to the user. */
  fileName: string;
  filter: { name: string; extensions: string[] };
}

/** Asks where to, and writes there; cancelling ends it. */
async function saveWhereAsked(kind: FileKind, base64: string): Promise<void> {
  const bridge = globalThis.zideverBridge;
  const path = await bridge?.saveFile({
    title: kind.title,
    defaultPath: kind.fileName,
    filters: [kind.filter],
  });
  if (!bridge || !path) return;
  const written = await bridge.writeFile(path, base64);
  if (!written.success) throw new Error(written.error);
}

/** Without the desktop the browser prints, which also saves as PDF. */
function printInBrowser(html: string): void {
  const view = window.open(URL.createObjectURL(new Blob([html], { type: 'text/html' })));
  if (!view) throw new Error('浏览器阻止了新窗口');
  view.addEventListener('load', () => {
    view.print();
    view.close();
  });
}

export async function saveAsMarkdown(title: string, content: string): Promise<void> {
  const fileName = `${toSafeFileName(title)}.md`;
  if (globalThis.zideverBridge) {
    const filter = { name: 'Markdown 文档', extensions: ['md'] };
    await saveWhereAsked({ title: '导出 Markdown', fileName, filter }, encodeTextBase64(content));
    return;
  }
  downloadFile(new Blob([content], { type: 'text/markdown;charset=utf-8' }), fileName);
}

export async function saveAsPdf(title: string, content: string): Promise<void> {
  const html = buildPrintableHtml(title, content);
  if (!globalThis.zideverBridge) {
    printInBrowser(html);
    return;
  }
  const printed = await globalThis.zideverBridge.printToPDF(html);
  if (!printed.success) throw new Error(printed.error);
  const fileName = `${toSafeFileName(title)}.pdf`;
  await saveWhereAsked(
    { title: '导出 PDF', fileName, filter: { name: 'PDF 文档', extensions: ['pdf'] } },
    printed.data,
  );
}

export async function saveAsSlides(title: string, content: string): Promise<void> {
  const file = await generateDesignDocument({ markdown: content, format: 'pptx' });
  const name = toSafeFileName(title);
  downloadDesignFile(file, 'pptx', name);
  // The window has no list of downloads that would show it.
  addToast(`“${name}.pptx”已保存到下载文件夹`, 'success');
}
