import { downloadWithToast } from '#page/files/download.ts';
import { escapeHtml, savePdf } from '#page/files/pdf.ts';
import { saveAs } from '#page/files/save-as.ts';
import { generateDesignDocument } from '../../shared/design-engine.ts';

/** The bare text of an answer as a page for printing. */
export function buildPrintableHtml(title: string, text: string): string {
  const heading = escapeHtml(title || '对话导出');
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
<pre>${escapeHtml(text)}</pre>
</body>
</html>`;
}

export async function saveAsMarkdown(title: string, content: string): Promise<void> {
  const filter = { name: 'Markdown 文档', extensions: ['md'] };
  await saveAs(content, { title: '导出 Markdown', fileName: `${title}.md`, filter });
}

export async function saveAsPdf(title: string, content: string): Promise<void> {
  await savePdf(buildPrintableHtml(title, content), { fileName: `${title}.pdf` });
}

export async function saveAsSlides(title: string, content: string): Promise<void> {
  const file = await generateDesignDocument({ markdown: content, format: 'pptx' });
  await downloadWithToast(file, `${title}.pptx`);
}
