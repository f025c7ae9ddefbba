/*
 * Saves an answer as Markdown, PDF or slides under its title. Failures aren't caught here but
 * reach the caller.
 */
import { downloadWithToast } from '#page/files/download.ts';
import { savePdf } from '#page/files/pdf.ts';
import { saveAs } from '#page/files/save-as.ts';
import { addToast } from '#page/ui/overlays/toasts/toasts.ts';
import { generateDesignDocument } from '../../shared/design-engine.ts';
import type { AnswerSource } from '../stores/records.ts';
import { fitTables } from './fit-tables.ts';
import { buildPrintableHtml } from './printable.ts';

/**
 * Without a path nothing was saved, as when the user closes the dialog, so nothing is said.
 */
const sayWhere = (path: string | null): void => {
  if (path) addToast(`已保存到 ${path}`, 'success');
};

export async function saveAsMarkdown(title: string, content: string): Promise<void> {
  const filter = { name: 'Markdown 文档', extensions: ['md'] };
  sayWhere(await saveAs(content, { title: '导出 Markdown', fileName: `${title}.md`, filter }));
}

export async function saveAsPdf(
  title: string,
  content: string,
  sources?: AnswerSource[],
): Promise<void> {
  // Loaded at the first print only, so the chat doesn't carry it from the start.
  const { drawApart } = await import('#page/ui/markdown/draw-apart.tsx');
  // The tables are fitted before the page is built around them, as `fitTables` takes the drawn
  // element and returns markup.
  const page = buildPrintableHtml(title, fitTables(await drawApart(content)), sources);
  sayWhere(await savePdf(page, { fileName: `${title}.pdf` }));
}

export async function saveAsSlides(title: string, content: string): Promise<void> {
  const file = await generateDesignDocument({ markdown: content, format: 'pptx' });
  await downloadWithToast(file, `${title}.pptx`);
}
